#include "battle_fixture.h"
#include "battle_realtime/hud/power_up.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "engine/play/service_answers.h"
#include "engine/play/sight.h"
#include "startup/outside/stand_ins.h"

namespace {
// Boss hunting, gold farming, and the battle against the world boss.
class ChallengeScreens : public BattleTest {
protected:
  struct Challenge : BaseMode {
    void SetLayoutMap() override {}
    void Finish(bool) override {}
    const char* ResultScreen(bool) const override { return ""; }
  };

  ChallengeScreens() {
    UseStandIns(folder / "outside", "ada");
    Object::Instantiate("config/outside_services").Keep();
    Object& battle = Object::Create("battle");
    mode = battle.Add<Challenge>();
    battle.Add<GameController>().mode = mode;
    mode->rewards = {{ItemType::GOLD, 1200}, {ItemType::GEM, 5}};
    mode->playedTime = 75;
  }
  ~ChallengeScreens() override {
    EndStandIns();
    ForgetServiceAnswers();
  }

  void Open(const std::string& key) {
    OpenUI(key);
    Play(1);
  }
  static std::string Shown(const std::string& text) { return FindWidget(text).object->Get<Text>().text; }

  Ref<BaseMode> mode;
};

TEST_F(ChallengeScreens, TellHowABattleWent) {
  mode->score = 1234567;
  mode->chestsWon = 3;
  user.challenges.worldBossBestScore = 2345678;
  Open(UIKey::GAME_RESULT_WORLD_BOSS);
  EXPECT_EQ(Shown("txScore") + " " + Shown("txBestScore") + " " + Shown("txChests"), "1,234,567 2,345,678 3");
  DynamicValue::Instance().isBossHard = true;
  Open(UIKey::GAME_RESULT_BOSS_HUNT);
  // 75 seconds of play are one minute and 15, hence 01:15.
  EXPECT_EQ(Shown("txTime") + " " + Shown("txDifficulty"), "01:15 <color=#FF0000>HARD</color>");
}

TEST_F(ChallengeScreens, LeadOnFromTheMiddleWhereNoGoldCanBeDoubled) {
  mode->rewards.clear();
  Open(UIKey::GAME_RESULT_GOLD_FARM);
  EXPECT_EQ(FindWidget("btHome").object->position.x, 0);
}

TEST_F(ChallengeScreens, PayTheGoldOnceMoreForAVideo) {
  const std::int64_t gold = user.items.gold;
  Open(UIKey::GAME_RESULT_GOLD_FARM);
  Button& twice = FindWidget("btX2Gold").object->Get<Button>();
  // A skipped video pays nothing and has to leave the button usable, as the same one is tapped
  // again below.
  SetServiceAnswer("ads.rewarded", "skipped");
  twice.clicked();
  Play(1);
  EXPECT_EQ(user.items.gold, gold);
  SetServiceAnswer("ads.rewarded", "");
  // Two taps without any time between them must add 1200 and not 2400.
  twice.clicked();
  twice.clicked();
  Play(1);
  EXPECT_EQ(user.items.gold, gold + 1200);
  EXPECT_FALSE(twice.object.Shown());
}

TEST_F(ChallengeScreens, BeginABattleOnceHoweverTheOfferBeforeItEnds) {
  for (const auto& [answer, isStronger] : {std::pair("skipped", false), {"finished", true}}) {
    DynamicValue::Instance().isPowerUpWatchAds = false;
    SetServiceAnswer("ads.rewarded", answer);
    int begun = 0;
    OpenUI<LPowerUp>(UIKey::POWER_UP, [&](LPowerUp& offer) { offer.Open([&] { ++begun; }); });
    Play(1);
    FindWidget("btWatchAdsPowerUp").object->Get<Button>().clicked();
    Play(1);
    // The bool serves as the expected count: 1 after a finished video, 0 after a skipped one,
    // where the battle still waits for the offer to close.
    EXPECT_EQ(begun, isStronger);
    UIManager::Instance()->Back();
    Play(1);
    // Going back begins the battle after a skipped video, but must not begin it a second time
    // after a finished one.
    EXPECT_EQ(begun, 1);
    EXPECT_EQ(DynamicValue::Instance().isPowerUpWatchAds, isStronger);
  }
}
}  // namespace
