#include "battle_turnbased/modes/results_tb.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/controller/game_controller_tb.h"
#include "core/audio_manager.h"
#include "core/home_arrival.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/units/factions.h"
#include "data/units/hero_data.h"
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

// ---- why a battle was lost
std::string TellWhoIsLeft(const BaseModeTB& mode) {
  if (mode.GetAliveHeroes(false).empty()) return Localize("Both teams fell together, which counts as a defeat.");
  float hp = 0, most = 0;
  for (const Ref<BaseUnitTB>& foe : mode.unitTeamB) {
    hp += std::max(0.f, foe->hp);
    most += foe->stats.maxHpTB;
  }
  return Localize("Foes left: {0} of {1}, with {2} of the team's HP", mode.GetAliveHeroes(false).size(),
                  mode.unitTeamB.size(), ToStringRate(std::ceil(100 * hp / std::max(most, 1.f)) / 100));
}

std::string TellWhoFellFirst(const BaseModeTB& mode) {
  const Ref<BaseUnitTB>& hero = mode.firstLoss.hero;
  if (!hero || !hero->heroData || mode.unitTeamA.size() < 2) return "";
  return Localize("First to fall: {0}, in round {1}", Localize(hero->heroData->heroName), mode.firstLoss.round + 1);
}

// What helped them most, if theirs beat more of the player's than the other way round.
std::string TellFactions(const BaseModeTB& mode) {
  std::map<std::pair<FactionType, FactionType>, int> beaten;
  int balance = 0;
  for (const Ref<BaseUnitTB>& foe : mode.unitTeamB)
    for (const Ref<BaseUnitTB>& hero : mode.unitTeamA) {
      if (foe->IsWeakerThan(hero->factionType)) --balance;
      if (!hero->IsWeakerThan(foe->factionType)) continue;
      ++balance;
      ++beaten[{foe->factionType, hero->factionType}];
    }
  if (balance <= 0) return "";
  const auto [theirs, ours] = std::ranges::max_element(beaten, {}, [](const auto& pair) { return pair.second; })->first;
  const auto name = [](FactionType type) {
    const FactionData& faction = *GameData::staticData.factions->GetData(type);
    return Format("<color=#{0}>{1}</color>", faction.TextColor(), Localize(faction.factionName));
  };
  return Localize("{0} beats {1}, which helped them", name(theirs), name(ours));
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
  if (!battle || !battle->mode) return;  // a picture of the layout
  const BaseModeTB& mode = *battle->mode;
  std::string text;
  if (!mode.GetAliveHeroes(true).empty())
    text = Localize("After {0} rounds the foes still stood.", mode.roundIndex + 1) + "\n";
  text += TellWhoIsLeft(mode);
  for (const std::string& more : {TellWhoFellFirst(mode), TellFactions(mode)})
    if (!more.empty()) text += "\n" + more;
  txReason->text = text;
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
