// The ends of boss hunting, gold farming and the battle against the world boss: what they have paid, and how it went.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/audio_manager.h"
#include "core/audio_tag.h"
#include "core/home_arrival.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "startup/tracker_controller.h"
#include "views/cells/cell_reward.h"
#include "views/rewarded_ad.h"

namespace {
class ChallengeResult : public BaseUI {
public:
  FIELDS_OF(BaseUI, panel, rewards, btHome)

  void OnCreate() override {
    btHome->clicked.Connect(*this, [] { NavigationToChallenge(); });
  }

  void OnEnable() override {
    const Ref<GameController> battle = GameController::Instance();
    if (!battle) return;  // a picture of the layout
    const BaseMode& mode = *battle->mode;
    rewards->Show<CellReward>(mode.rewards);
    panel->SetShown(!mode.rewards.empty());
    Load(mode);
    if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->StopMusic();
    PlayWidgetSound(AudioTag::SFX_WIN);
    TrackerController::ShowLevelUpOrAd();
  }

protected:
  Ref<Button> btHome;

  virtual void Load(const BaseMode& mode) = 0;
  // To the banner that he came from: he may have another try today.
  static void NavigationToChallenge() {
    UIManager::Instance()->FadeToLoadScene("Home", [] {
      const GameMode mode = DynamicValue::Instance().curGameMode;
      HomeArrival& home = ThisRun<HomeArrival>();
      home.homeNavigation = HomeNavigation::OPEN_CHALLENGE;
      home.challengeFocus = mode == GameMode::BOSS        ? ChallengeType::BOSS_HUNTING
                            : mode == GameMode::FARM_GOLD ? ChallengeType::GOLD_FARMING
                                                          : ChallengeType::WORLD_BOSS;
    });
  }

private:
  Ref<Object> panel;
  Ref<Cells> rewards;
};

std::string MinutesAndSeconds(int seconds) { return Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60); }

class LResultBossHunting : public ChallengeResult {
public:
  FIELDS_OF(ChallengeResult, title, rays, titleLost, txTime, txDifficulty)

private:
  Ref<Object> title, rays, titleLost;
  Ref<Text> txTime, txDifficulty;

  void Load(const BaseMode& mode) override {
    const bool isHard = DynamicValue::Instance().isBossHard;
    title->SetShown(mode.isWon);
    rays->SetShown(mode.isWon);
    titleLost->SetShown(!mode.isWon);
    txTime->text = MinutesAndSeconds(mode.playedTime);
    txDifficulty->text = Format("<color={0}>{1}</color>", isHard ? "#FF0000" : "#FFEB04",
                                isHard ? Localize("HARD") : Localize("NORMAL"));
  }
};
COMPONENT(LResultBossHunting)

class LResultGoldFarming : public ChallengeResult {
public:
  FIELDS_OF(ChallengeResult, txTime, txMonsterKilled, txMore, btX2Gold)

  void OnCreate() override {
    ChallengeResult::OnCreate();
    btX2Gold->clicked.Connect(
        *this, [this] { WatchAdForBonus(*this, "rewarded_x2_gold_farm", [this] { DoubleGoldSuccess(); }); });
  }

private:
  Ref<Text> txTime, txMonsterKilled, txMore;
  Ref<Button> btX2Gold;
  int goldRewarded = 0;

  void Load(const BaseMode& mode) override {
    txTime->text = MinutesAndSeconds(mode.playedTime);
    txMonsterKilled->text = Format("{0:n0}", mode.monsterKilled);
    txMore->text = mode.WhyEarnedMore();
    goldRewarded = 0;
    for (const RewardData& reward : mode.rewards)
      if (reward.type == ItemType::GOLD) goldRewarded += reward.quantity;
    btX2Gold->object.SetShown(goldRewarded > 0);
    if (goldRewarded == 0) btHome->object.position.x = 0;  // it is alone there
  }

  void DoubleGoldSuccess() {
    if (!btX2Gold->object.Shown()) return;
    btX2Gold->object.Hide();
    ItemUtils::Receive(ItemType::GOLD, goldRewarded, "gold_farming");
    User().Save(true);
    PlayWidgetSound(AudioTag::SFX_RECEIVE_REWARD);
    UIManager::Instance()->ShowToastMessage(
        Localize("Congratulations! You've received total <color=yellow>{0:n0}</color> gold",
                 2 * std::int64_t(goldRewarded)),
        false);
    constexpr float kReading = 1;  // seconds
    UIManager::Instance()->ActiveShield(true);
    AfterReal(kReading, [] {
      UIManager::Instance()->ActiveShield(false);
      NavigationToChallenge();
    });
  }
};
COMPONENT(LResultGoldFarming)

class LResultWorldBoss : public ChallengeResult {
public:
  FIELDS_OF(ChallengeResult, txScore, txBestScore, txChests, newBest)

private:
  Ref<Object> newBest;
  Ref<Text> txScore, txBestScore, txChests;

  void Load(const BaseMode& mode) override {
    txScore->text = Format("{0:n0}", mode.score);
    newBest->SetShown(mode.isBestScore);
    txChests->text = Format("{0:n0}", mode.chestsWon);
    txBestScore->text = Format("{0:n0}", std::int64_t(User().challenges.worldBossBestScore));
  }
};
COMPONENT(LResultWorldBoss)
}  // namespace
