// Nobody pays for what comes up under his thumb while he taps on. A monkey opens one screen after the other and taps
// whatever it finds two to thirteen times, at one spot. MONKEY_STEPS=3000 ./check HastyThumb lets it do so for longer.
#include <cstdlib>
#include <filesystem>

#include "core/ids/gears.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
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

class HastyThumb : public WholeGameTest {
protected:
  HastyThumb() {
    SetLogListener([this](LogKind, const std::string& line) {  // errors are no faults here: a screen may lack its story
      const bool isSale = line.starts_with("[Items] sell_gear ");
      if (isSale || (line.starts_with("[Items] ") && line.find(" -") != std::string::npos)) payments.push_back(line);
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
    Start();
    InAppPurchaseController::Paid().Connect(
        *UIManager::Instance(), [this](const std::string& product) { payments.push_back("money for " + product); });
  }

  void OpenAnyScreen() {
    LoadScene("Home");
    do Wait(1);  // what was bought before may come only here
    while (InAppPurchaseController::IsAnyOpen());
    for (const ItemData& item : *GameData::staticData.items)
      if (item.category == ItemCategory::CONSUMABLES || item.category == ItemCategory::EVENTS)
        ItemUtils::Receive(item.type, 1000, "monkey");
    OpenUI(screens[std::size_t(dice.Index(int(screens.size())))]);
    Wait(2);
  }

  const PlayChoice& Choose(const std::vector<PlayChoice>& choices) {
    const auto boredom = [&](const PlayChoice& choice) { return taps[choice.screen + "/" + choice.name]; };
    const PlayChoice& chosen = *std::ranges::min_element(choices, {}, boredom);
    ++taps[chosen.screen + "/" + chosen.name];
    return chosen;
  }

  // What he began with may cost him something each time, until anything else has come in between.
  void TapOn(const PlayChoice& choice) {
    const Ref<Touchable> first = FindTouchable(choice.pixel);
    const Costs* costs = first ? first->object.Find<Costs>() : nullptr;
    bool isMeant = costs && costs->Enabled();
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
      isMeant &= FindTouchable(choice.pixel) == first.Get();
      meant += isMeant;
      TouchDown(choice.pixel);
      Wait(.05);
      TouchUp(choice.pixel);
      pass(dice.Range(.05f, .35f));
    }
    pass(1);
  }

  Random dice{std::uint64_t(NumberFrom("MONKEY_SEED", 1))};
  std::vector<std::string> screens, payments;
  std::map<std::string, int> taps;
  int timesPaid = 0;
};

TEST_F(HastyThumb, PaysOnlyForWhatItHasChosen) {
  constexpr int kTapsOnAScreen = 5;
  StartRich();
  for (int left = NumberFrom("MONKEY_STEPS", 100); left > 0; --left) {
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
}  // namespace
