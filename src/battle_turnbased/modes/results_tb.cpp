#include "battle_turnbased/modes/results_tb.h"

#include "core/audio_manager.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/dynamic_value.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/cells/cell_reward.h"
#include "views/unlock_toast.h"

namespace {
constexpr float kAfterLastBlow = .5f;  // seconds
constexpr int kStageUnlockTalents = 311;

void GoHome(HomeNavigation target) {
  UIManager::Instance()->FadeToLoadScene("Home", [target] { DynamicValue::Instance().homeNavigation = target; });
}

HomeNavigation WhereItWasChosen() {
  switch (DynamicValue::Instance().curGameMode) {
    case GameMode::DUNGEON: return HomeNavigation::OPEN_DUNGEON;
    case GameMode::TOWER: return HomeNavigation::OPEN_TOWER;
    case GameMode::MAZE: return HomeNavigation::OPEN_MAZE;
    default: return HomeNavigation::NONE;
  }
}

void Sound(const char* result) {
  if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->StopMusic();
  PlayWidgetSound(result);
}

class LWinTurnBased : public BaseUI {
public:
  void Open(const std::vector<RewardData>& won) {
    panel->SetShown(!won.empty());
    rewards->Show<CellReward>(won, [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
  }

  FIELDS_OF(BaseUI, panel, rewards, btConfirm)
  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [] { GoHome(WhereItWasChosen()); });
  }
  void OnEnable() override { Sound("sfx_win"); }

private:
  Ref<Object> panel;
  Ref<Cells> rewards;
  Ref<Button> btConfirm;
};
COMPONENT(LWinTurnBased)

class LLoseTurnBased : public BaseUI {
public:
  FIELDS_OF(BaseUI, btConfirm, btGoUpgradeHeroes, btGoUpgradeTalent)
  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [] { GoHome(WhereItWasChosen()); });
    btGoUpgradeHeroes->clicked.Connect(*this, [] { GoHome(HomeNavigation::UPGRADE_HEROES); });
    btGoUpgradeTalent->clicked.Connect(*this, [] {
      if (GameData::userData.campaign.currentStageId < kStageUnlockTalents)
        return ShowToastMessageUnlock(kStageUnlockTalents);
      GoHome(HomeNavigation::UPGRADE_TALENT);
    });
  }
  void OnEnable() override { Sound("sfx_lose"); }

private:
  Ref<Button> btConfirm, btGoUpgradeHeroes, btGoUpgradeTalent;
};
COMPONENT(LLoseTurnBased)

class LResultGuildBoss : public BaseUI {
public:
  void Open(float totalDamage, int orbs, const std::vector<RewardData>& rewards) {
    txDamage->text = Format("{0:n0}", totalDamage);
    txOrbs->text = Format("{0}", orbs);
    rewardCells->Show<CellReward>(rewards, [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
  }

  FIELDS_OF(BaseUI, txDamage, txOrbs, btConfirm, rewardCells)
  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [] { GoHome(HomeNavigation::OPEN_GUILD_BOSS); });
  }
  void OnEnable() override { Sound("sfx_win"); }

private:
  Ref<Text> txDamage, txOrbs;
  Ref<Button> btConfirm;
  Ref<Cells> rewardCells;
};
COMPONENT(LResultGuildBoss)

// On the screen manager: it is there before and after the battle.
void OpenLater(const Action& open) {
  UIManager::Instance()->ActiveShield(true);
  UIManager::Instance()->After(kAfterLastBlow, [open] {
    UIManager::Instance()->ActiveShield(false);
    open();
  });
}
}  // namespace

void ShowVictoryTB(const std::vector<RewardData>& rewards) {
  OpenLater([rewards] {
    OpenUI<LWinTurnBased>(UIKey::WIN_TB, [rewards](LWinTurnBased& screen) { screen.Open(rewards); },
                          {.isBackable = false});
  });
}

void ShowDefeatTB() {
  OpenLater([] { OpenUI(UIKey::LOSE_TB, {.isBackable = false}); });
}

void ShowResultGuildBoss(float totalDamage, int orbs, const std::vector<RewardData>& rewards) {
  OpenLater([=] {
    OpenUI<LResultGuildBoss>(UIKey::GAME_RESULT_GUILD_BOSS,
                             [=](LResultGuildBoss& screen) { screen.Open(totalDamage, orbs, rewards); },
                             {.isBackable = false});
  });
}
