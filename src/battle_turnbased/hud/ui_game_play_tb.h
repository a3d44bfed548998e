// What a player sees around a turn-based battle: both sides, the round, the coming turns, the pace and the pause.
#pragma once
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/singleton.h"
#include "engine/engine.h"
#include "views/cells/cell_avatar.h"

class PopupPause;

class UIGamePlayTB : public Singleton<UIGamePlayTB> {
public:
  void Initialize(BaseModeTB& battle);

  FIELDS(player, rival, txUserNameTeamA, txUserNameTeamB, txPowerTeamA, txPowerTeamB, txRound, turns, btFactionA,
         btFactionB, btPause, btSpeed, txSpeed, popupPause)
  void OnCreate() override;

private:
  Ref<CellAvatar> player, rival;
  Ref<Text> txUserNameTeamA, txUserNameTeamB, txPowerTeamA, txPowerTeamB, txRound, txSpeed;
  Ref<Cells> turns;
  Ref<Button> btFactionA, btFactionB, btPause, btSpeed;
  Ref<PopupPause> popupPause;
  Ref<BaseModeTB> mode;  // none until everybody is there

  void ShowTeams();
  void ShowTurns();
  void ShowSpeed();
  void ToggleSpeed();
  void Pause();
  void Back();
};
