// No button, offer or reward leads nowhere. The doors are read from the sources and the content, so that new ones are
// found by themselves.
#include <fstream>
#include <regex>
#include <sstream>

#include "core/ui/ui_manager.h"
#include "engine/base/content_files.h"
#include "engine/base/device_clock.h"
#include "data/goods/offer_data.h"
#include "data/user_data.h"
#include "core/home_screen.h"
#include "core/localize_manager.h"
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

// ---- discovery
void NoteShown(const Object& object, const std::string& path, std::vector<std::string>& notes) {
  if (!object.Shown()) return;
  std::string note = path + "/" + object.name;
  if (const Text* text = object.Find<Text>(); text && text->Enabled())
    note += " \"" + std::regex_replace(text->text, std::regex(R"(\d+:\d\d)"), "#") + "\"";
  if (const Image* image = object.Find<Image>()) note += " " + image->sprite;
  notes.push_back(note);
  for (const Object* child : object.Children()) NoteShown(*child, path + "/" + object.name, notes);
}
std::vector<std::string> WhatShows(const Object& object) {
  std::vector<std::string> notes;
  NoteShown(object, "", notes);
  return notes;
}
void PrintDifference(const std::string& what, const std::vector<std::string>& was, const std::vector<std::string>& is) {
  std::vector<std::string> lost, won;
  std::multiset<std::string> a(was.begin(), was.end()), b(is.begin(), is.end());
  std::ranges::set_difference(a, b, std::back_inserter(lost));
  std::ranges::set_difference(b, a, std::back_inserter(won));
  if (lost.empty() && won.empty()) return;
  std::printf("== %s\n", what.c_str());
  for (std::size_t i = 0; i < lost.size() && i < 6; ++i) std::printf("  stale %s\n", lost[i].c_str());
  for (std::size_t i = 0; i < won.size() && i < 6; ++i) std::printf("  fresh %s\n", won[i].c_str());
  std::fflush(stdout);
}

TEST_F(Doors, Discovery) {
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
  user.campaign.currentStageId = 1011;
  user.items.gem = 100000;
  user.profile.vipPoints = 5000;
  SetDeviceClock(DateTime(2024, 6, 30) + TimeSpan::OfHours(22));
  Start();
  UserProfileData& profile = user.profile;
  const auto useUp = [&] {
  profile.countWatchAdsSpin = profile.countWatchAdsOpenChestFreeGems = profile.countWatchAdsOpenNormalChest = 3;
  profile.countWatchAdsExchangeGold = profile.countExchangeGold2 = profile.countExchangeGold3 = 3;
  profile.isClaimedLoginRewardToday = true;
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.period != OfferPackageType::LIMITED)
    while (!user.purchases.IsCompletedPurchasePackage(offer.id)) user.purchases.PurchasePackage(offer.id);
  user.abilities.countViewAdsFastRecover = 3;
  user.challenges.countPlayedGoldFarming = user.challenges.countPlayedBossHunting = user.challenges.countPlayedWorldBoss = 2;
  user.challenges.countPlayedArena = 10;
  user.guild.isCheckedIn = true;
  };
  useUp();
  std::printf("now %s\n", ToIsoText(DeviceNow()).c_str());
  std::set<std::string> screens = ScreensBehindDoors();
  std::map<std::string, Ref<BaseUI>> open;
  const auto openAll = [&] {
    for (const std::string& key : screens) {
      OpenUI<BaseUI>(key, [&](BaseUI& screen) { open[key] = screen; });
      Wait(.2);
    }
    Wait(2);
  };
  openAll();
  PassDeviceTime(TimeSpan::OfMinutes(121));
  Wait(3);
  std::map<std::string, std::vector<std::string>> stale, fresh;
  for (auto& [key, screen] : open)
    if (screen && screen->object.Shown()) stale[key] = WhatShows(screen->object);
    else std::printf("closed: %s\n", key.c_str());
  for (auto& [key, screen] : open)
    if (screen) screen->object.Destroy();
  open.clear();
  openAll();
  for (auto& [key, screen] : open)
    if (screen && screen->object.Shown()) fresh[key] = WhatShows(screen->object);
  for (auto& [key, was] : stale) PrintDifference(key, was, fresh[key]);
  for (auto& [key, screen] : open)
    if (screen) screen->object.Destroy();
  open.clear();

  Ref<HomeScreen> home = HomeScreen::Instance();
  const auto root = [&]() -> Object& { return home->object; };
  for (const auto& [index, name] : NamesOf(HomeMenuType()).All()) {
    useUp();
    home->OpenMenu(HomeMenuType(index));
    Wait(1);
    PassDeviceTime(TimeSpan::OfHours(24*7));
    Wait(3);
    auto was = WhatShows(root());
    home->OpenMenu(HomeMenuType(index));
    Wait(1);
    PrintDifference("midnight " + name, was, WhatShows(root()));
  }
  for (const auto& [index, name] : NamesOf(HomeMenuType()).All()) {
    home = HomeScreen::Instance();
    LocalizeManager::Instance()->ChooseLanguage(LanguageID::English);
    LoadScene("Home"); Wait(2);
    home = HomeScreen::Instance();
    home->OpenMenu(HomeMenuType(index));
    Wait(1);
    LocalizeManager::Instance()->ChooseLanguage(LanguageID::German);
    Wait(3);
    auto was = WhatShows(root());
    home->OpenMenu(HomeMenuType(index));
    Wait(1);
    auto again = WhatShows(root());
    LoadScene("Home"); Wait(2);
    home = HomeScreen::Instance();
    home->OpenMenu(HomeMenuType(index));
    Wait(1);
    PrintDifference("German " + name, was, WhatShows(root()));
    PrintDifference("German again " + name, again, WhatShows(root()));
  }
}
}  // namespace
