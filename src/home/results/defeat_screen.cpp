// The end of a lost campaign battle: some gold for the effort, another try, and the ways to grow stronger. In the first
// stages a hand points at those.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "core/audio_manager.h"
#include "core/home_arrival.h"
#include "core/ids/profile.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"
#include "engine/ui/widget_sound.h"
#include "home/prepare/begin_battle.h"
#include "startup/tracker_controller.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_reward.h"
#include "views/recommendations.h"

namespace {
class LLose : public BaseUI {
public:
  FIELDS_OF(BaseUI, panel, rewards, txWhyLess, btHome, btReplay, btUpgradeHeroes, btUpgradeTurrets, btUpgradeCastle,
            advice, objTutorialUpgrade)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Object> panel, txWhyLess;
  Ref<Cells> rewards;
  Ref<Button> btHome, btReplay, btUpgradeHeroes, btUpgradeTurrets, btUpgradeCastle;
  Ref<Text> advice;
  Ref<Object> objTutorialUpgrade;

  void PointAtHeroes();
};
COMPONENT(LLose)

// The home screen teaches it then.
bool IsTimeToLearnGrowing() {
  constexpr int kFirst = 105, kLast = 110;
  const DynamicValue& battle = DynamicValue::Instance();
  const int stage = battle.lastPlayedCampaignStage;
  return battle.curGameMode == GameMode::CAMPAIGN && !battle.isPlayingCampaignHard && stage >= kFirst &&
         stage <= kLast && !TutorialController::IsCompleted(TutorialType::LEVEL_UP_HERO_AND_TURRET);
}

void GoHome(HomeNavigation target) {
  UIManager::Instance()->FadeToLoadScene("Home", [target] { ThisRun<HomeArrival>().homeNavigation = target; });
}
}  // namespace

void LLose::OnCreate() {
  btHome->clicked.Connect(*this, [] { GoHome(HomeNavigation::NONE); });
  btUpgradeHeroes->clicked.Connect(*this, [] { GoHome(HomeNavigation::UPGRADE_HEROES); });
  btUpgradeTurrets->clicked.Connect(*this, [] { GoHome(HomeNavigation::UPGRADE_TURRETS); });
  btUpgradeCastle->clicked.Connect(*this, [] { GoHome(HomeNavigation::UPGRADE_CASTLE); });
  btReplay->clicked.Connect(*this, [] {
    UIManager::Instance()->FadeToLoadScene("", [] {
      if (DynamicValue::Instance().isPlayingCampaignHard) CountBattle(GameMode::CAMPAIGN);  // which begins at once
      GameController::Instance()->mode->Replay();
    });
  });
}

// Nothing else shines meanwhile: the same battle would end as this one did.
void LLose::PointAtHeroes() {
  objTutorialUpgrade->Show();
  advice->text = Localize("Level up your heroes first!");
  btReplay->object.Get<Image>().sprite = btHome->object.Get<Image>().sprite;
}

void LLose::OnEnable() {
  objTutorialUpgrade->Hide();
  const Ref<GameController> battle = GameController::Instance();
  if (!battle) return;  // a picture of the layout
  const std::vector<RewardData>& paid = battle->mode->rewards;
  rewards->Show<CellReward>(paid);
  panel->SetShown(!paid.empty());
  const float counted = battle->mode->PaidFor(battle->goldCollected);  // as he saw beside the lane
  txWhyLess->SetShown(!paid.empty() && float(paid[0].quantity) < std::floor(counted));
  btReplay->object.SetShown(DynamicValue::Instance().curGameMode == GameMode::CAMPAIGN);
  const Ref<UIGamePlay> hud = UIGamePlay::Instance();
  const bool hasLeftAllToAuto = hud && hud->AreAllSkillsLeft();  // which only aims
  advice->text =
      Localize(hasLeftAllToAuto ? "Cast your skills next time: you had MP left!" : "Grow stronger, then try again!");
  if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->StopMusic();
  PlayWidgetSound("sfx_lose");

  if (IsTimeToLearnGrowing()) {
    PointAtHeroes();
    ThisRun<HomeArrival>().isShowTutorialUpgrade = true;
    return;
  }
  ShowRecommendPopup();
  TrackerController::ShowAdBattle();
}
