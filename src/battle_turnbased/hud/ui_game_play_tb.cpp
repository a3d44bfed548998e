#include "battle_turnbased/hud/ui_game_play_tb.h"

#include "battle/popup_pause.h"
#include "battle_turnbased/hud/faction_bonus_tb.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/dynamic_value.h"
#include "data/units/hero_data.h"
#include "data/user_data.h"

COMPONENT(UIGamePlayTB)

void UIGamePlayTB::OnCreate() {
  btPause->clicked.Connect(*this, [this] { Pause(); });
  btSpeed->clicked.Connect(*this, [this] { ToggleSpeed(); });
  btFactionA->clicked.Connect(*this, [] { ShowFactionBonusTB(DynamicValue::Instance().teamA); });
  btFactionB->clicked.Connect(*this, [] { ShowFactionBonusTB(DynamicValue::Instance().teamB); });
  BackPressed().Connect(*this, [this] { Back(); });
  AppLeft().Connect(*this, [this] { Pause(); });
}

void UIGamePlayTB::Initialize(BaseModeTB& battle) {
  mode = battle;
  mode->turnBegins.Connect(*this, [this] { ShowTurns(); });
  ShowTeams();
  ShowSpeed();
}

void UIGamePlayTB::ShowTeams() {
  const DynamicValue& battle = DynamicValue::Instance();
  player->SetInfoLocalPlayer();
  txUserNameTeamA->text = GameData::userData.profile.userName;
  txUserNameTeamB->text = battle.userNameOpponent;
  txPowerTeamA->text = ToShortString(long(battle.teamA.GetBattlePower()));
  txPowerTeamB->text = ToShortString(long(battle.teamB.GetBattlePower()));
  if (!mode->unitTeamB.empty()) rival->SetInfo({.avatarId = int(mode->unitTeamB.front()->battleData.id)});
}

void UIGamePlayTB::ShowTurns() {
  constexpr std::size_t kShown = 8;
  txRound->text = Localize("ROUND {0}", mode->roundIndex + 1);
  UnitsTB coming = mode->ComingTurns();
  if (coming.size() > kShown) coming.resize(kShown);
  turns->Show<CellAvatar>(coming, [](CellAvatar& cell, const Ref<BaseUnitTB>& unit, int index) {
    cell.SetInfo({.avatarId = int(unit->battleData.id)});
    const char* side = unit->isTeamA ? "ui/frame?color=tarn" : "ui/frame?color=ember";
    cell.object.Get<Image>().sprite = index == 0 ? "ui/frame?color=gold" : side;
  });
}

// ---- what the player may do
void UIGamePlayTB::ToggleSpeed() {
  UserSettingData& settings = GameData::userData.settings;
  settings.ToggleX2TurnBased(!settings.isX2TurnBased);
  if (mode) mode->ReloadGameSpeed();
  ShowSpeed();
}

void UIGamePlayTB::ShowSpeed() {
  const bool isX2 = GameData::userData.settings.isX2TurnBased;
  txSpeed->text = isX2 ? "x2" : "x1";
  btSpeed->object.Get<Image>().sprite = isX2 ? "ui/button?color=moss" : "ui/button?color=slate";
}

void UIGamePlayTB::Pause() {
  if (mode && !mode->isEndGame) popupPause->Open(*mode);
}

void UIGamePlayTB::Back() {
  if (UIManager::Instance()->CanBack()) return UIManager::Instance()->Back();
  popupPause->object.Shown() ? popupPause->Close() : Pause();
}
