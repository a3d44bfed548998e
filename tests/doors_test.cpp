// No button, offer or reward leads nowhere. The doors are read from the sources and the content, so that new ones are
// found by themselves.
#include <fstream>
#include <regex>
#include <sstream>

#include "core/game_config.h"
#include "core/ids/heroes.h"
#include "core/ids/units.h"
#include "core/ui/ui_manager.h"
#include "data/goods/offer_data.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "engine/base/content_files.h"
#include "engine/base/device_clock.h"
#include "engine/platform/device.h"
#include "engine/play/sight.h"
#include "engine/play/widget_path.h"
#include "home/prepare/begin_battle.h"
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
  for (const char* door : {R"("screen": ")", R"("OpensScreen": { "key": ")"})
    ForEachNameAfter(door, content, [&](const std::string& key) {
      if (!key.starts_with("example_")) screens.insert(key);
    });
  screens.erase(UIKey::RANKING);               // a target of arrival that no battle sends a player to
  screens.erase(UIKey::EVENT_HERO_EVOLUTION);  // each featured hero has his own
  for (const HeroID hero : {HeroID::MINA, HeroID::HEIRANI})
    screens.insert(Format("{0}_{1}", std::string(UIKey::EVENT_HERO_EVOLUTION), int(hero)));
  return screens;
}

class Doors : public WholeGameTest {
protected:
  using Screens = std::map<std::string, Ref<BaseUI>>;

  void StartOnAFridayEvening() {
    SetDeviceClock(DateTime(2024, 7, 5) + TimeSpan::OfHours(22));
    user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
    user.campaign.currentStageId = 1011;
    Start();
  }

  // With this tab. Those that have none end, and are forgotten.
  Screens OpenAll(std::set<std::string>& keys, std::size_t tab) {
    Screens open;
    for (const std::string& key : keys) {
      OpenUI<BaseUI>(key, [&](BaseUI& screen) { open[key] = screen; });
      Wait(.1);
    }
    for (const auto& [key, screen] : open) {
      if (tab == 0 || !screen) continue;
      const auto tabs = screen->object.FindBelow<Toggle>();
      if (tab < tabs.size()) {
        tabs[tab]->Set(true);
      } else {
        screen->object.Destroy();
        keys.erase(key);
      }
    }
    Wait(4);  // some come with an animation
    return open;
  }

  // Those that have closed by themselves show nothing.
  static std::map<std::string, std::string> CloseAll(const Screens& open) {
    std::map<std::string, std::string> shown;
    for (const auto& [key, screen] : open) {
      if (!screen) continue;
      if (screen->object.Shown()) shown[key] = WhatShows(screen->object);
      screen->object.Destroy();
    }
    return shown;
  }
};

TEST_F(Doors, EachLeadsToAScreenThatOpens) {
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
  Start();
  const std::set<std::string> screens = ScreensBehindDoors();
  ASSERT_TRUE(screens.contains(UIKey::MAZE) && screens.contains("ui_event_bingo"));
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

TEST_F(Doors, ToPagesOutsideTheGameComeWithTheirAddresses) {
  auto standIn = std::make_unique<DeviceStandIn>();
  const std::vector<std::string>& opened = standIn->openedLinks;
  SetDevice(std::move(standIn));
  Start();
  Tap("btSettings");
  EXPECT_FALSE(Shows("btCommunity") || Shows("btMoreGames"));
  Back();

  const std::string group = "https://example.org/group", chat = "https://example.org/chat",
                    more = "https://example.org/more";
  GameConfig& config = *GameConfig::Instance();
  config.communityFacebookUrl = group;
  config.communityDiscordUrl = chat;
  config.moreGameUrl = more;
  Tap("btSettings");
  for (const char* button : {"btCommunity", "btGroup", "btDiscord"}) Tap(button);
  Back();
  for (const char* button : {"btMoreGames", "btTryNow"}) Tap(button);
  EXPECT_EQ(opened, (std::vector{group, chat, more}));
  SetDevice(nullptr);
}

TEST_F(Doors, AScreenThatIsOpenOverMidnightShowsWhatANewOneShows) {
  constexpr std::size_t kMostTabs = 9;  // in the shop
  StartOnAFridayEvening();
  std::set<std::string> keys = ScreensBehindDoors();
  keys.erase(UIKey::GUILD);  // draws a crest for a new one by lot
  for (std::size_t tab = 0; tab < kMostTabs; ++tab) {
    UseUpToday();
    const Screens open = OpenAll(keys, tab);
    PassDeviceTime(TimeSpan::OfHours(3));
    Wait(8);  // the server is asked every five seconds for the packages of these days
    const auto shown = CloseAll(open), anew = CloseAll(OpenAll(keys, tab));
    for (const auto& [key, notes] : shown)
      if (anew.contains(key))
        EXPECT_EQ(Differences(notes, anew.at(key)), "") << key << ", tab " << tab << ": EveryDay keeps it true";
    PassDeviceTime(TimeSpan::OfHours(9 * 24 - 3));  // to another day of the week
    Wait(2);
  }
}

TEST_F(Doors, AWonStagePutsItsOfferOnSaleAtHome) {
  user.campaign.currentStageId = 117;
  Start();
  user.campaign.WinStage(false);
  LoadScene("Home");
  Wait(1);
  EXPECT_GT(user.purchases.GetExpiredTime(OfferPackageID::LIMITED_BUNDLE_GATLING), DeviceNow());
}

TEST_F(Doors, AHuntLeadsHomeToItsBanner) {
  StartOnAFridayEvening();
  const struct {
    GameMode mode;
    std::string result, banner;
  } hunts[]{{GameMode::BOSS, "ui_result_boss_hunt", "bossHunting"},
            {GameMode::FARM_GOLD, "ui_result_gold_farm", "goldFarming"},
            {GameMode::WORLD_BOSS, "ui_result_world_boss", "worldBoss"}};
  for (const auto& hunt : hunts) {
    DynamicValue::Instance().curGameMode = hunt.mode;
    OpenUI(hunt.result);
    Until({hunt.result});
    Tap(hunt.result + "/btHome");
    Until({"menuChallenge"});
    Wait(2);
    EXPECT_TRUE(FindTappable(hunt.banner + "/btPlay").shows) << hunt.banner;
  }
}

TEST_F(Doors, ABattleThatWasChosenBeginsAlsoWhenTheScreenClosesAtOnce) {
  StartOnAFridayEvening();
  SaveTeamData team;
  team.heroes[0] = HeroID(user.heroes.GetOwned().at(0)->id);
  user.profile.SaveLastPlayedTeam(team);
  PrepareBattle(GameMode::FARM_GOLD);
  Until({"ui_prepare_battle"});
  for (const std::string button : {"btBattle", "btClose"})  // with two fingers
    FindWidget("ui_prepare_battle/" + button).object->Get<Button>().clicked();
  Until({"Game"});
  EXPECT_EQ(user.challenges.countPlayedGoldFarming, 1);
}
}  // namespace
