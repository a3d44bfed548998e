// Nobody pays for what comes up under his thumb while he taps on. A monkey opens one screen after the other and taps
// whatever it finds two to thirteen times, at one spot. MONKEY_STEPS=3000 ./check HastyThumb lets it do so for longer.
// What takes only what its own game is played with is tapped as fast as he likes, and so doesn't count.
#include <array>
#include <cstdlib>
#include <filesystem>

#include "core/ids/gears.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/services/analytics.h"
#include "core/ui/ui_manager.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/content_files.h"
#include "engine/base/device_clock.h"
#include "engine/base/random.h"
#include "engine/play/sight.h"
#include "engine/ui/costs.h"
#include "engine/ui/input.h"
#include "purchases/in_app_purchase_controller.h"
#include "whole_game_fixture.h"

namespace {
int NumberFrom(const char* variable, int usual) {
  const char* text = std::getenv(variable);
  return text ? std::stoi(text) : usual;
}

// Of what is bought. To link an account pays as well: what is owed to it from another save of his.
struct Sales : Analytics {
  explicit Sales(std::vector<std::string>& payments) : payments(payments) {}
  void ReportMoney(const std::string& name, const AnalyticsValues& values) override {
    if (name == "in_app_purchase") payments.push_back("money for " + std::get<std::string>(values.at(0).second));
  }
  std::vector<std::string>& payments;
};

class HastyThumb : public WholeGameTest {
protected:
  HastyThumb() {
    SetLogListener([this](LogKind, const std::string& line) {  // errors are no faults here: a screen may lack its story
      const bool isSale = line.starts_with("[Items] sell_gear ");
      const bool isToPlayWith =
          std::ranges::any_of(std::array{" EVENT_", " TICKET_SPIN", " SUMMON_SCROLL_LIMITED"},
                              [&](const char* item) { return line.find(item) != std::string::npos; });
      if (isSale || (line.starts_with("[Items] ") && line.find(" -") != std::string::npos && !isToPlayWith))
        payments.push_back(line);
    });
    for (const auto& file : std::filesystem::directory_iterator(std::filesystem::path(ContentFolder()) / "ui"))
      if (const std::string key = file.path().stem(); key.starts_with("ui_") && key != "ui_manager")
        screens.push_back(key);
    std::ranges::sort(screens);
  }

  void StartRich() {
    SetDeviceClock(DateTime(2024, 7, 5) + TimeSpan::OfHours(12));
    user.campaign.currentStageId = 720;
    user.profile.vipPoints = 900'000;  // no level is celebrated meanwhile
    for (const HeroID hero : {HeroID::DALTON, HeroID::MINA}) user.heroes.ReceiveHero(hero, Quality::ELITE, 60);
    user.gears.ReceiveGear(GearID::RARE_1_WEAPON, 6);
    SetService<Analytics>(std::make_unique<Sales>(payments));
    Start();
  }
  ~HastyThumb() override { SetService<Analytics>(nullptr); }

  static void HoldOfEvents(int quantity) {
    for (const ItemData& item : *GameData::staticData.items) {
      if (item.category != ItemCategory::EVENTS) continue;
      ItemUtils::Consume(item.type, ItemUtils::GetQuantityHave(item.type), "monkey");
      ItemUtils::Receive(item.type, quantity, "monkey");
    }
  }

  void OpenAnyScreen() {
    LoadScene("Home");
    if (!user.IsStored()) user.Load();  // he has logged out; the title would do so, and until then nothing is paid out
    do Wait(1);                         // what was bought before may come only here
    while (InAppPurchaseController::IsAnyOpen());
    for (const ItemData& item : *GameData::staticData.items)
      if (item.category == ItemCategory::CONSUMABLES) ItemUtils::Receive(item.type, 1000, "monkey");
    HoldOfEvents(dice.Roll(.5f) ? 1000 : 0);  // without them the events' shops open under his thumb
    OpenUI(screens[std::size_t(dice.Index(int(screens.size())))]);
    Wait(2);
  }

  const PlayChoice& Choose(const std::vector<PlayChoice>& choices) {
    const auto boredom = [&](const PlayChoice& choice) { return taps[choice.screen + "/" + choice.name]; };
    const PlayChoice& chosen = *std::ranges::min_element(choices, {}, boredom);
    ++taps[chosen.screen + "/" + chosen.name];
    return chosen;
  }

  // What he began with may cost him something each time, until anything else has come in between. So may what has lain
  // under his thumb for a second: he must have seen it.
  void TapOn(const PlayChoice& choice) {
    const Ref<Touchable> first = FindTouchable(choice.pixel);
    bool isMeant = first && Costs::AreOn(*first);
    Ref<Touchable> met = first;
    double metOther = Time::real, lastTap = Time::real;
    int meant = 0, paid = 0;
    const auto pass = [&](double seconds) {
      payments.clear();
      Wait(seconds);
      if (payments.empty()) return;
      ++timesPaid;
      if (++paid <= meant) return;
      ADD_FAILURE() << choice.screen << "/" << choice.name << ", meant " << meant << " times: " << payments.front();
    };
    for (int left = dice.Whole(2, 13); left > 0; --left) {
      const Ref<Touchable> lies = FindTouchable(choice.pixel);
      if (lies.Get() != met.Get()) metOther = lastTap;
      met = lies;
      isMeant &= lies.Get() == first.Get();
      meant += isMeant || Time::real - metOther >= 1;
      TapAt(choice.pixel);
      lastTap = Time::real;
      pass(dice.Range(.05f, .35f));
    }
    pass(1);
  }

  void TapAt(Vec2 pixel) {
    TouchDown(pixel);
    Wait(.05);
    TouchUp(pixel);
  }

  Random dice{std::uint64_t(NumberFrom("MONKEY_SEED", 1))};
  std::vector<std::string> screens, payments;
  std::map<std::string, int> taps;
  int timesPaid = 0;
};

TEST_F(HastyThumb, PaysOnlyForWhatItHasChosen) {
  constexpr int kTapsOnAScreen = 5;
  StartRich();
  for (int left = NumberFrom("MONKEY_STEPS", 150); left > 0; --left) {
    if (left % kTapsOnAScreen == 0) OpenAnyScreen();
    std::vector<PlayChoice> choices = FindChoices();
    std::erase_if(choices, [](const PlayChoice& choice) {
      static const std::set<std::string> kOpenABrowser{"btMoreGames", "btTryNow", "btGroup",
                                                       "btDiscord",   "btRate",   "btNewVersion"};
      return choice.use != PlayUse::TAP || kOpenABrowser.contains(choice.name);
    });
    if (!choices.empty()) TapOn(Choose(choices));
  }
  EXPECT_GT(timesPaid, 0);
}

TEST_F(HastyThumb, BeginsNothingThatHasJustComeUp) {
  StartRich();
  struct {
    std::string screen, button, first;
    int taps;  // money isn't paid however long he goes on
  } const beginnings[]{{"ui_event_pool_party", "btPlay", "btFillPool", 20}, {"ui_world_boss", "btBattle", "", 4}};
  for (const auto& [screen, button, first, most] : beginnings) {
    SCOPED_TRACE(screen);
    OpenUI(screen);
    Wait(2);
    if (!first.empty()) Tap(first);
    Wait(4);
    HoldOfEvents(0);
    payments.clear();
    const Vec2 pixel = FindTappable(button).pixel;
    for (int taps = 0; taps < most; ++taps, Wait(.2)) TapAt(pixel);
    Wait(1);
    EXPECT_EQ(payments, std::vector<std::string>());
    EXPECT_EQ(int(user.challenges.countPlayedWorldBoss), 0);
    LoadScene("Home");
    Wait(1);
  }
}

// A prize is put away at the spot where the next one is played for.
TEST_F(HastyThumb, IsHeardWhereItPlaysOn) {
  StartRich();
  HoldOfEvents(100);
  OpenUI("ui_event_pool_party");
  Wait(2);
  Tap("btFillPool");
  Wait(4);
  const Vec2 pixel = FindTappable("btPlay").pixel;
  for (int balls = 0; balls < 6; ++balls) {
    TapAt(pixel);
    Until({"reward"});
    Wait(1);
    TapAt(pixel);
    Wait(.35);
  }
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::EVENT_POOL_PARTY_ITEM), 94);
}
}  // namespace
