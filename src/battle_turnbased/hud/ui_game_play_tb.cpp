#include "battle_turnbased/hud/ui_game_play_tb.h"

#include "battle/popup_pause.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_setting_data.h"
#include "data/user_data.h"

COMPONENT(UIGamePlayTB)

void UIGamePlayTB::OnCreate() {
  btPause->clicked.Connect(*this, [this] { Pause(); });
  btSpeed->clicked.Connect(*this, [this] { ToggleSpeed(); });
  round->clicked.Connect(*this, [this] {
    if (mode) UIManager::Instance()->ShowTooltips(mode->TellRounds(), TextAlign::CENTER);
  });
  BackPressed().Connect(*this, [this] { Back(); });
  AppLeft().Connect(*this, [this] { Pause(); });
}

void UIGamePlayTB::Initialize(BaseModeTB& battle) {
  mode = battle;
  ShowSpeed();
  UpdateRound(0);
  const DynamicValue& run = DynamicValue::Instance();
  if (run.curGameMode == GameMode::ARENA || run.curGameMode == GameMode::SPAR) {
    txUserNameTeamA->text = User().profile.userName;
    txUserNameTeamB->text = run.userNameOpponent;
    constexpr float kBelowNames = -15;
    middle->position.y = kBelowNames;
  }
  btFactionA->Load(run.teamA);
  btFactionB->Load(run.teamB);
  btFactionB->object.SetShown(!run.teamB.slots.empty());
}

// Towards the end he sees how many are left.
void UIGamePlayTB::UpdateRound(int index) {
  constexpr int kLast = 10;
  const int round = index + 1, rounds = mode ? mode->Rounds() : round + kLast;
  const bool isLate = round > rounds - kLast;
  txRound->text = Localize("ROUND {0}", isLate ? Format("{0}/{1}", round, rounds) : Format("{0}", round));
}

// The fight waits for who reads what lies over all of it.
void UIGamePlayTB::OnFrame() {
  const bool reads = UIManager::Instance()->IsOpen(UIKey::FACTION_BONUS_TB);
  if (!mode || reads == std::exchange(isReading, reads) || popupPause->object.Shown()) return;
  reads ? mode->Pause() : mode->Resume();
}

// ---- what the player may do
void UIGamePlayTB::ToggleSpeed() {
  UserSettingData& settings = User().settings;
  settings.ToggleX2TurnBased(!settings.isX2TurnBased);
  if (mode) mode->ReloadGameSpeed();
  ShowSpeed();
}

void UIGamePlayTB::ShowSpeed() {
  const bool isX2 = User().settings.isX2TurnBased;
  txSpeed->text = isX2 ? "x2" : "x1";
  btSpeed->object.Get<Image>().sprite = isX2 ? "ui/button?color=moss" : "ui/button?color=heather";
}

void UIGamePlayTB::Pause() {
  if (mode && !mode->isEndGame) popupPause->Open(*mode);
}

void UIGamePlayTB::Back() {
  if (UIManager::Instance()->CanBack()) return UIManager::Instance()->Back();
  popupPause->object.Shown() ? popupPause->Back() : Pause();
}
