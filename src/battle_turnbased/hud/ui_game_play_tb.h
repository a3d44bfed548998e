// What a player sees around a turn-based battle: the round, both sides' factions, the pace and the pause.
#pragma once
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/singleton.h"
#include "views/faction_bonus_tb.h"

class PopupPause;

class UIGamePlayTB : public Singleton<UIGamePlayTB> {
public:
  void Initialize(BaseModeTB& battle);
  void UpdateRound(int index);  // from 0

  FIELDS(txUserNameTeamA, txUserNameTeamB, txRound, btFactionA, btFactionB, middle, round, btPause, btSpeed, txSpeed,
         popupPause)
  void OnCreate() override;
  void OnFrame() override;

private:
  Ref<Text> txUserNameTeamA, txUserNameTeamB, txRound, txSpeed;
  Ref<ButtonFactionBonus> btFactionA, btFactionB;
  Ref<Object> middle;  // of the header
  Ref<Button> round, btPause, btSpeed;
  Ref<PopupPause> popupPause;
  Ref<BaseModeTB> mode;    // none until everybody is there
  bool isReading = false;  // about the factions

  void ShowSpeed();
  void ToggleSpeed();
  void Pause();
  void Back();
};
