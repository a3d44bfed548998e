#include "engine/platform/device.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <optional>
#include <set>
#include <sstream>

#include "engine/platform/store.h"

namespace fs = std::filesystem;

namespace {
// An environment variable that has this value while one lives.
class Variable {
public:
  Variable(const char* name, const std::string& value) : name(name) {
    if (const char* old = std::getenv(name)) before = old;
    setenv(name, value.c_str(), 1);
  }
  ~Variable() { before ? setenv(name, before->c_str(), 1) : unsetenv(name); }
  Variable(const Variable&) = delete;

private:
  const char* name;
  std::optional<std::string> before;
};

TEST(Device, ShowsOnlyWebAndStorePages) {
  auto standIn = std::make_unique<DeviceStandIn>();
  const auto& opened = standIn->openedLinks;
  SetDevice(std::move(standIn));
  const char* good[] = {"https://example.org/a?b=1&c=2", "http://example.org", "market://details?id=fellmarch"};
  for (const char* link : good) EXPECT_TRUE(ThisDevice().OpenLink(link)) << link;
  for (const char* link :
       {"file:///etc/passwd", "javascript:alert(1)", "/bin/sh", "--help", "https://a b", "https://a\n", ""})
    EXPECT_FALSE(ThisDevice().OpenLink(link)) << link;
  EXPECT_EQ(opened, std::vector<std::string>(std::begin(good), std::end(good)));
  SetDevice(nullptr);
}

TEST(Device, ALinkReachesTheViewerAsItIs) {
  const fs::path folder = fs::path(testing::TempDir()) / "viewer";
  fs::create_directories(folder);
  const fs::path viewer = folder / "xdg-open", seen = folder / "seen";
  std::ofstream(viewer) << "#!/bin/sh\nprintf '%s %s' $# \"$1\" > " << seen << ".new && mv " << seen << ".new " << seen;
  fs::permissions(viewer, fs::perms::owner_all);
  const Variable path("PATH", folder.string() + ":" + std::getenv("PATH"));

  const std::string link = "https://example.org/?a='$(id)';`id`&b=\"*\"";
  EXPECT_TRUE(ThisDevice().OpenLink(link));
  for (int i = 0; i < 300 && !fs::exists(seen); ++i) usleep(10'000);
  std::stringstream text;
  text << std::ifstream(seen).rdbuf();
  EXPECT_EQ(text.str(), "1 " + link);
}

TEST(Device, KeepsItsIdBetweenStarts) {
  const Variable home("XDG_DATA_HOME", testing::TempDir() + "/device");
  SetDevice(nullptr);
  const std::string id = ThisDevice().Id();
  EXPECT_EQ(id.size(), 32u);
  SetDevice(nullptr);
  EXPECT_EQ(ThisDevice().Id(), id);
  const Variable other("XDG_DATA_HOME", testing::TempDir() + "/other_device");
  SetDevice(nullptr);
  EXPECT_NE(ThisDevice().Id(), id);
}

TEST(Device, TwoPlayersOnOneMachineDiffer) {
  const fs::path machine = fs::path(testing::TempDir()) / "of_two", ada = machine / "ada", old = machine / "old";
  fs::remove_all(machine);
  const Variable home("XDG_DATA_HOME", machine);
  const auto idIn = [](const fs::path& folder) {
    UseDeviceOf(folder);
    return ThisDevice().Id();
  };
  SetDevice(nullptr);
  const std::string machines = ThisDevice().Id(), adas = idIn(ada);
  Store(old).Set("gold", 1);  // before each player had an id
  Store(ada).Set("gold", 1);
  EXPECT_EQ(idIn(PlayerFolder()), machines);
  EXPECT_EQ(idIn(old), machines);
  EXPECT_EQ(idIn(ada), adas);
  EXPECT_EQ(std::set({machines, adas, idIn(machine / "bo")}).size(), 3u);
  SetDevice(nullptr);
}

TEST(Device, NamesItsLanguagePlainly) {
  const std::pair<const char*, const char*> cases[] = {
      {"en_US.UTF-8", "en"}, {"th_TH", "th"},   {"pt_BR.UTF-8", "pt-BR"}, {"zh_TW", "zh-TW"},
      {"ca@valencia", "ca"}, {"C.UTF-8", "en"}, {"POSIX", "en"},          {"", "en"}};
  const Variable languages("LANGUAGE", "");
  for (const auto& [locale, tag] : cases) {
    const Variable lang("LANG", locale);
    EXPECT_EQ(ThisDevice().Language(), tag) << locale;
  }
}
}  // namespace
