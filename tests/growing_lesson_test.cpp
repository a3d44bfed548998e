// Who loses one of his first full battles is taught to grow. Whoever does what that lesson says, and no more, wins it.
#include "battle_realtime/controller/base_mode.h"
#include "core/home_arrival.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_setting_data.h"
#include "engine/base/random.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "engine/ui/places.h"
#include "startup/tutorial/tutorial_controller.h"
#include "tools/lane_player.h"
#include "whole_game_fixture.h"

namespace {
class GrowingLesson : public WholeGameTest {
protected:
  static constexpr int kStage = 106, kGold = 20'000, kBadges = 20;  // where newcomers lose, and what they have there

  void ComeHomeBeaten() {
    user.campaign.currentStageId = kStage;
    user.heroes.acquired.clear();
    for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL}) user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
    user.turrets.acquired.clear();
    user.turrets.ReceiveTurret(TurretID::BALISTA, Quality::COMMON, 1);
    user.castle.level = 2;
    LineUp();
    ItemUtils::Receive(ItemType::GOLD, kGold - ItemUtils::GetQuantityHave(ItemType::GOLD), "test");
    ItemUtils::Receive(ItemType::TOKEN_LEVEL_UP, kBadges - ItemUtils::GetQuantityHave(ItemType::TOKEN_LEVEL_UP),
                       "test");
    user.settings.ToggleAutoFire(true);
    std::erase(user.profile.completedTutorials, SavedId(TutorialType::LEVEL_UP_HERO_AND_TURRET));
    ThisRun<HomeArrival>().isShowTutorialUpgrade = true;
    LoadScene("Home");
  }

  void DoWhatItSays(double secondsOfATap = .02, const char* tapped = "focus", const Action& beforeATap = [] {}) {
    constexpr int kMostTaps = 60;
    Until({"btnNext"});
    for (int taps = 0; TutorialController::IsActivating(); ++taps, Wait(.5)) {
      ASSERT_LT(taps, kMostTaps);
      const Sight next = FindWidget(Shows("btnNext") ? "btnNext" : tapped);
      if (!next.shows) continue;
      beforeATap();
      TouchDown(next.pixel);
      Wait(secondsOfATap);
      TouchUp(next.pixel);
    }
  }

  // What grows by the button that the lesson points at, and what he pays with.
  static std::vector<std::string> WhatHeLooksAt() {
    const Vec2 tapped = FindWidget("focus").pixel;
    const auto isAt = [&](const char* button) { return Shows(button) && IsOver(*FindWidget(button).object, tapped); };
    if (isAt("ui_hero_info/btLevelUp")) return {"ui_hero_info/look", "ui_hero_info/numbers/stats", "ui_hero_info/gold"};
    if (isAt("viewTurrets/btLevelUp")) return {"viewTurrets/panel/look", "viewTurrets/numbers/stats", "header/gold"};
    if (isAt("rowCastle/btUpgrade")) return {"menu_upgrade/keep", "rowCastle/stats", "header/gold"};
    return {};
  }

  static bool Overlap(const Box& a, const Box& b) {
    return a.low.x < b.high.x && b.low.x < a.high.x && a.low.y < b.high.y && b.low.y < a.high.y;
  }

  std::vector<int> Levels() const {
    return {user.heroes.Find(HeroID::DALTON)->level, user.turrets.Find(TurretID::BALISTA)->level, user.castle.level};
  }

  bool Wins(int seed, const Action& eachSecond) {
    constexpr int kLongest = 300;
    DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN;
    DynamicValue::Instance().lastPlayedCampaignStage = kStage;
    LoadScene("Game");
    Wait(.02);
    chance.Seed(std::uint64_t(seed));
    Wait(.1);
    const Ref<BaseMode> mode = GameController::Instance()->mode;
    for (int second = 0; second < kLongest && !mode->isEndMode; ++second, Wait(1)) eachSecond();
    return mode->isWon;
  }
};

TEST_F(GrowingLesson, MakesATeamThatWinsTheBattleWhichWasLost) {
  constexpr int kSeeds = 4;
  Start();
  ComeHomeBeaten();
  DoWhatItSays();
  for (int seed = 1; seed <= kSeeds; ++seed) {
    EXPECT_TRUE(Wins(seed, CastSkills)) << seed;
    EXPECT_TRUE(Wins(seed, [] {})) << seed << ", with AUTO alone";
  }
}

TEST_F(GrowingLesson, RaisesNobodyHigherWhoHoldsTheButton) {
  Start();
  ComeHomeBeaten();
  DoWhatItSays();
  const std::vector<int> levels = Levels();
  ComeHomeBeaten();
  DoWhatItSays(3);
  EXPECT_EQ(Levels(), levels);
}

TEST_F(GrowingLesson, HearsWhoTapsOnItsHandAgainAndAgain) {
  Start();
  ComeHomeBeaten();
  DoWhatItSays(.02, "hand");
  EXPECT_EQ(Levels(), (std::vector{6, 6, 6}));
}

TEST_F(GrowingLesson, IsBrightAgainOnceHeDoesWhatTheHandShows) {
  Start();
  ComeHomeBeaten();
  int reminded = 0;
  DoWhatItSays(.02, "focus", [&] {
    if (WhatHeLooksAt().empty()) return;
    EXPECT_FALSE(Shows("message/hint"));
    TouchDown({20, 620});
    Wait(.02);
    TouchUp({20, 620});
    reminded += Shows("message/hint");
  });
  EXPECT_GT(reminded, 5);
}

TEST_F(GrowingLesson, LeavesInSightWhatGrows) {
  Start();
  for (const float height : {1062.f, 1280.f, 1440.f, 1846.f}) {
    SetScreen({720, height});
    ComeHomeBeaten();
    int looked = 0;
    DoWhatItSays(.02, "focus", [&] {
      for (const std::string& widget : WhatHeLooksAt()) {
        const Object& message = *FindWidget("message/canvasGroup").object;
        EXPECT_FALSE(Overlap(RoomOf(message, message), RoomOf(*FindWidget(widget).object, message)))
            << widget << " on a screen of " << height;
        ++looked;
      }
    });
    EXPECT_GT(looked, 30);
  }
}
}  // namespace
