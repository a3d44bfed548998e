#include "battle_realtime/hud/ui_game_play.h"

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/audio_manager.h"
#include "core/dynamic_value.h"
#include "player_fixture.h"

namespace {
class UIGamePlayTest : public PlayerTest {
protected:
  UIGamePlayTest() {
    SetFrameParts({.input = TellInput});
    for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
      Object::Instantiate(manager).Keep();
    Object::Create("audio").Add<AudioManager>().object.Keep();
  }

  BaseMode& Begin(int stage) {
    DynamicValue::Instance().lastPlayedCampaignStage = stage;
    LoadScene("Game");
    Frames(3);
    return *GameController::Instance()->mode;
  }
  static Object& Part(const char* name) { return UIGamePlay::Instance()->object.Part(name); }
  static std::string TextOf(const char* name) { return Part(name).Get<Text>().text; }
  static bool IsPaused() { return Part("popupPause").Shown() && Time::scale == 0; }

  void PressBackKey() {
    PressBack();
    Play(1);
  }
};

TEST_F(UIGamePlayTest, ShowsWhatIsLeftOfTheCastle) {
  BaseCastle& castle = *Begin(103).castle;
  EXPECT_EQ(TextOf("txModeInfo"), "1-3");
  castle.AdjustHp(-castle.stats.maxHp / 4);
  castle.AdjustMp(-castle.stats.maxMp / 2);
  EXPECT_EQ(TextOf("txRemainingHp"), Format("{0}/{1}", int(castle.hp), int(castle.stats.maxHp)));
  EXPECT_EQ(Part("hp").Get<Bar>().value, .75f);
  EXPECT_EQ(Part("mp").Get<Bar>().value, .5f);
}

TEST_F(UIGamePlayTest, TheBackKeyPausesAndResumes) {
  Begin(103);
  PressBackKey();
  EXPECT_TRUE(IsPaused());
  PressBackKey();
  EXPECT_FALSE(Part("popupPause").Shown());
  EXPECT_EQ(Time::scale, 1);
}

TEST_F(UIGamePlayTest, LeavingTheAppPausesAlsoWhileTheLastPauseIsClosing) {
  Begin(103);
  PressBackKey();
  PressBack();
  Frames(2);
  LeaveApp();
  ReturnToApp();
  Play(1);
  EXPECT_TRUE(IsPaused());
}

TEST_F(UIGamePlayTest, WhoReplaysOrLeavesFromAPauseFindsTimeRunning) {
  Begin(103);
  PressBackKey();
  ASSERT_TRUE(IsPaused());
  Part("btReplay").Get<Button>().clicked();
  Frames(3);
  EXPECT_EQ(Time::scale, 1);
  ASSERT_TRUE(GameController::Instance()->mode);
  EXPECT_FALSE(Part("popupPause").Shown());

  PressBackKey();
  ASSERT_TRUE(IsPaused());
  Part("btHome").Get<Button>().clicked();
  EXPECT_EQ(Time::scale, 1);
}

TEST_F(UIGamePlayTest, NothingPausesABattleThatHasEndedOrALesson) {
  Begin(103).EndGame(true);
  PressBackKey();
  EXPECT_FALSE(IsPaused());

  Begin(102);
  EXPECT_FALSE(Part("btPause").Shown());
  PressBackKey();
  EXPECT_FALSE(IsPaused());
}
}  // namespace
