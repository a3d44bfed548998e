// No button, offer or reward leads nowhere. The doors are read from the sources and the content, so that new ones are
// found by themselves.
#include <fstream>
#include <regex>
#include <sstream>

#include "core/ui/ui_manager.h"
#include "engine/base/content_files.h"
#include "whole_game_fixture.h"

namespace {
// Calls `found` with what follows each `mark` in the files of a folder, up to the first sign that is not in a name.
void ForEachNameAfter(const std::string& mark, const std::filesystem::path& folder,
                      const std::function<void(const std::string&)>& found) {
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    const std::string text = (std::ostringstream() << std::ifstream(entry.path()).rdbuf()).str();
    for (std::size_t at = text.find(mark); at != std::string::npos; at = text.find(mark, at)) {
      const std::size_t begin = at += mark.size();
      while (std::isalnum(static_cast<unsigned char>(text[at])) || text[at] == '_') ++at;
      found(text.substr(begin, at - begin));
    }
  }
}

std::set<std::string> ScreensBehindDoors() {
  const std::filesystem::path content = ContentFolder(), sources = content / "../src";
  const std::string header = ReadContent("../src/core/ui/ui_key.h");
  const std::regex line(R"re((\w+)\[\] = "(\w+)")re");
  std::map<std::string, std::string> keys;
  for (std::sregex_iterator key(header.begin(), header.end(), line), end; key != end; ++key)
    keys[(*key)[1]] = (*key)[2];

  std::set<std::string> screens;
  ForEachNameAfter("UIKey::", sources, [&](const std::string& name) { screens.insert(keys.at(name)); });
  ForEachNameAfter(R"("screen": ")", content, [&](const std::string& key) { screens.insert(key); });
  screens.erase(UIKey::RANKING);               // a target of arrival that no battle sends a player to
  screens.erase(UIKey::EVENT_HERO_EVOLUTION);  // each featured hero has his own
  for (const HeroID hero : {HeroID::MINA, HeroID::HEIRANI})
    screens.insert(Format("{0}_{1}", std::string(UIKey::EVENT_HERO_EVOLUTION), int(hero)));
  return screens;
}

class Doors : public WholeGameTest {};

TEST_F(Doors, EachLeadsToAScreenThatOpens) {
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
  Start();
  const std::set<std::string> screens = ScreensBehindDoors();
  ASSERT_TRUE(screens.contains(UIKey::MAZE) && screens.contains(UIKey::EVENT_BINGO));
  for (const std::string& key : screens) {
    SCOPED_TRACE(key);
    bool isOpen = false;
    OpenUI<BaseUI>(key, [&isOpen](BaseUI& screen) {
      isOpen = true;
      screen.object.Hide();  // what it shows is up to who opens it
    });
    Wait(.1);
    EXPECT_TRUE(isOpen);
  }
}
}  // namespace
