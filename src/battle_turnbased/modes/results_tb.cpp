#include "battle_turnbased/modes/results_tb.h"

#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/controller/game_controller_tb.h"
#include "core/audio_manager.h"
#include "core/home_arrival.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/cells/cell_reward.h"
#include "views/unlock_toast.h"

namespace {
constexpr float kAfterLastBlow = .5f;  // seconds

HomeNavigation WhereItWasChosen() {
  switch (DynamicValue::Instance().curGameMode) {
    case GameMode::DUNGEON: return HomeNavigation::OPEN_DUNGEON;
    case GameMode::TOWER: return HomeNavigation::OPEN_TOWER;
    case GameMode::MAZE: return HomeNavigation::OPEN_MAZE;
    default: return ThisRun<HomeArrival>().homeNavigation;
  }
}

class LWinTurnBased : public BaseUI {
public:
  void Open(const std::vector<RewardData>& won) {
    panel->SetShown(!won.empty());
    rewards->Show<CellReward>(won);
  }

  void Back() override {
    if (!isBackable) return BaseUI::Back();
    GoHomeFromTB(WhereItWasChosen());  // behind it is only a battle that is over
  }

  FIELDS_OF(BaseUI, panel, rewards, btConfirm)
  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [] { GoHomeFromTB(WhereItWasChosen()); });
  }
  void OnEnable() override { PlayResultTB("sfx_win"); }

private:
  Ref<Object> panel;
  Ref<Cells> rewards;
  Ref<Button> btConfirm;
};
COMPONENT(LWinTurnBased)

class LLoseTurnBased : public DefeatScreenTB {
public:
  FIELDS_OF(DefeatScreenTB, btConfirm)
  void OnCreate() override {
    DefeatScreenTB::OnCreate();
    btConfirm->clicked.Connect(*this, [] { GoHomeFromTB(WhereItWasChosen()); });
  }

private:
  Ref<Button> btConfirm;
};
COMPONENT(LLoseTurnBased)

class LResultGuildBoss : public BaseUI {
public:
  void Open(float totalDamage, int orbs, const std::vector<RewardData>& rewards) {
    txDamage->text = Format("{0:n0}", totalDamage);
    txOrbs->text = Format("{0:n0}", orbs);
    rewardCells->Show<CellReward>(rewards);
  }

  FIELDS_OF(BaseUI, txDamage, txOrbs, btConfirm, rewardCells)
  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [] { GoHomeFromTB(HomeNavigation::OPEN_GUILD_BOSS); });
  }
  void OnEnable() override { PlayResultTB("sfx_win"); }

private:
  Ref<Text> txDamage, txOrbs;
  Ref<Button> btConfirm;
  Ref<Cells> rewardCells;
};
COMPONENT(LResultGuildBoss)

}  // namespace

// On the screen manager: it is there before and after the battle.
void OpenResultTB(const Action& open) {
  UIManager::Instance()->ActiveShield(true);
  UIManager::Instance()->After(kAfterLastBlow, [open] {
    UIManager::Instance()->ActiveShield(false);
    open();
  });
}

void PlayResultTB(const char* result) {
  if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->StopMusic();
  PlayWidgetSound(result);
}

void GoHomeFromTB(HomeNavigation target) {
  UIManager::Instance()->FadeToLoadScene("Home", [target] {
    ThisRun<HomeArrival>().homeNavigation = target;
    ThisRun<HomeArrival>().reopen = nullptr;
  });
}

void DefeatScreenTB::OnCreate() {
  btGoUpgradeHeroes->clicked.Connect(*this, [] { GoHomeFromTB(HomeNavigation::UPGRADE_HEROES); });
  btGoUpgradeTalent->clicked.Connect(*this, [] {
    if (CheckUnlocked(CampaignUtils::STAGE_UNLOCK_TALENT)) GoHomeFromTB(HomeNavigation::UPGRADE_TALENT);
  });
}

void DefeatScreenTB::OnEnable() {
  PlayResultTB("sfx_lose");
  ShowReason();
}

void DefeatScreenTB::ShowReason() {
  const Ref<GameControllerTB> battle = GameControllerTB::Instance();
  const bool isOutOfTime = battle && battle->mode && !battle->mode->GetAliveHeroes(true).empty();
  txReason->object.SetShown(isOutOfTime);
  if (isOutOfTime) txReason->text = Localize("After {0} rounds the foes still stood.", battle->mode->roundIndex + 1);
}

void ShowVictoryTB(const std::vector<RewardData>& rewards) {
  OpenResultTB([rewards] {
    OpenUI<LWinTurnBased>(UIKey::WIN_TB, [rewards](LWinTurnBased& screen) { screen.Open(rewards); },
                          {.isBackable = DynamicValue::Instance().curGameMode == GameMode::MAZE});
  });
}

void ShowDefeatTB() {
  OpenResultTB([] { OpenUI(UIKey::LOSE_TB, {.isBackable = false}); });
}

void ShowResultGuildBoss(float totalDamage, int orbs, const std::vector<RewardData>& rewards) {
  OpenResultTB([=] {
    OpenUI<LResultGuildBoss>(UIKey::GAME_RESULT_GUILD_BOSS,
                             [=](LResultGuildBoss& screen) { screen.Open(totalDamage, orbs, rewards); },
                             {.isBackable = false});
  });
}
