// Whatever a page shows is what the same page shows when it is opened anew in the same moment: EveryChange and EveryDay
// (core/ui/while_open.h) see to it.
#include <regex>

#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/ids/gears.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/content_files.h"
#include "engine/base/device_clock.h"
#include "engine/platform/store.h"
#include "purchases/catalogue.h"
#include "purchases/in_app_purchase_controller.h"
#include "whole_game_fixture.h"

namespace {
// All that can come to a player while a page is open, from the shop above it or from a purchase that is confirmed late.
void ReceiveEverything() {
  static int purchases = 0;
  for (const auto& [product, entry] : Catalogue::Products())
    InAppPurchaseController::Pay(product, Format("late {0}", ++purchases));
  for (const HeroData& hero : GameData::staticData.units->heroes)
    ItemUtils::Receive({RewardData(RewardHeroFragmentDetail{hero.id}, 100)}, "chest");
  for (const ItemType money : {ItemType::GOLD, ItemType::GEM, ItemType::TOKEN_LEVEL_UP})
    ItemUtils::Receive(money, 1'000'000, "shop");
  PostEvent(EventID::OpenChest, 10);
  PostEvent(EventID::ExchangeGold);
}

class Stale : public WholeGameTest {
protected:
  void StartInTheMiddle() {
    SetDeviceClock(DateTime(2024, 7, 1) + TimeSpan::OfHours(12));
    user.profile.vipPoints = 900'000;  // no level is celebrated over the pages
    UseUpToday();
    user.campaign.currentStageId = 340;
    user.campaign.isDataChanged = user.profile.isDataChanged = true;
    ItemUtils::Consume(ItemType::GOLD, ItemUtils::GetQuantityHave(ItemType::GOLD), "all");
    user.gears.ReceiveGear(GearID::RARE_1_WEAPON, 3);  // to be forged for gold
    for (const HeroID hero : {HeroID::DALTON, HeroID::MINA}) user.heroes.ReceiveHero(hero, Quality::UNCOMMON, 60);
    Start();
    for (const std::string& key : PlayerStore().Keys("data_user_")) saved[key] = PlayerStore().Text(key);
  }
  void BeginAgain() {
    for (const auto& [key, text] : saved) PlayerStore().Set(key, text);
    Crash();
  }
  void CloseAll() {
    while (UIManager::Instance()->IsBusy()) Back();
  }

  // The tab as it is when the player comes home and chooses it. False: it has no such page.
  bool ShowAnew(HomeMenuType menu, std::size_t page) {
    ThisRun<HomeArrival>().homeNavigation = HomeNavigation::TRIAL_BUNDLE_EVENT;  // no calendar opens
    LoadScene("Home");
    Wait(.5);
    HomeScreen::Instance()->OpenMenu(menu);
    Wait(.3);
    std::vector<Toggle*> tabs;
    for (Toggle* tab : HomeScreen::Instance()->object.Part("menus").FindBelow<Toggle>())
      if (tab->object.Shown() && tab->object.name.starts_with("tab")) tabs.push_back(tab);
    if (page >= std::max<std::size_t>(tabs.size(), 1)) return false;
    if (!tabs.empty()) tabs[page]->Set(true);
    Wait(1);
    return true;
  }

  // All other screens at once. Left out is what tells of something that has happened, belongs to a battle, draws by
  // lot, or keeps the page and the order that it has opened with.
  void OpenScreens() {
    static const std::regex kLeftOut(
        "ui_(manager|home|login|game_play.*|win.*|lose.*|result_.*|summon.*|open_.*|evolve|.*level_up|power_up|rescue|"
        "damage_info|create_name|guild|vip|shop_offers)");
    for (const auto& file : std::filesystem::directory_iterator(std::filesystem::path(ContentFolder()) / "ui")) {
      const std::string key = file.path().stem();
      if (!key.starts_with("ui_") || std::regex_match(key, kLeftOut)) continue;
      OpenUI<BaseUI>(key, [this, key](BaseUI& screen) { open[key] = screen; });
      Wait(.1);
    }
    Wait(4);  // some come with an animation
  }
  std::map<std::string, std::string> CloseScreens() {
    std::map<std::string, std::string> shown;
    for (const auto& [key, screen] : std::exchange(open, {})) {
      if (!screen) continue;
      if (screen->object.Shown()) shown[key] = WhatShows(screen->object);
      screen->object.Destroy();
    }
    return shown;
  }

  std::map<std::string, Ref<BaseUI>> open;
  std::map<std::string, std::string> saved;  // as the player was at the start
};

TEST_F(Stale, NoPageOfTheHomeScreenIs) {
  StartInTheMiddle();
  const std::pair<const char*, Action> changes[]{
      {"all that can come", ReceiveEverything},
      {"midnight", [] { PassDeviceTime(TimeSpan::OfHours(24)); }},
      {"another language", [] { LocalizeManager::Instance()->ChooseLanguage(LanguageID::German); }}};
  for (const auto& [menu, name] : NamesOf(HomeMenuType()).All())
    for (const auto& [change, happen] : changes)
      for (std::size_t page = 0;; ++page) {
        LocalizeManager::Instance()->ChooseLanguage(LanguageID::English);
        BeginAgain();
        if (!ShowAnew(HomeMenuType(menu), page)) break;
        happen();
        Wait(2);
        CloseAll();
        const std::string stale = WhatShows(HomeScreen::Instance()->object);
        ShowAnew(HomeMenuType(menu), page);
        EXPECT_EQ(Differences(stale, WhatShows(HomeScreen::Instance()->object)), "")
            << name << ", page " << page << ", after " << change;
      }
}

TEST_F(Stale, NoScreenIs) {
  StartInTheMiddle();
  OpenScreens();
  ReceiveEverything();
  Wait(3);
  const auto stale = CloseScreens();
  CloseAll();
  OpenScreens();
  const auto fresh = CloseScreens();
  for (const auto& [key, shown] : stale)
    if (fresh.contains(key)) EXPECT_EQ(Differences(shown, fresh.at(key)), "") << key;
}
}  // namespace
