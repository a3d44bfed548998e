// The battle stands still while this is open. However it closes, the battle goes on.
#pragma once
#include "core/ui/base_ui.h"

class PausableBattle;
class RewardRow;

class PopupPause : public BaseUI {
public:
  void Open(PausableBattle& paused);
  void Close() override;
  void Back() override;  // from the question to the pause, from there to the battle

  FIELDS_OF(BaseUI, goesOn, toggleSfx, toggleMusic, btHome, btReplay, btResume, question, txLoss, lost, txMore, btLeave,
            btStay)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Object> goesOn;
  Ref<Toggle> toggleSfx, toggleMusic;
  Ref<Button> btHome, btReplay, btResume;
  Ref<BaseUI> question;  // whether he really leaves
  Ref<Text> txLoss;
  Ref<RewardRow> lost;
  Ref<Text> txMore;  // why it is so much
  Ref<Button> btLeave, btStay;
  Ref<PausableBattle> mode;
  void AskToLeave();
  void LeadTo(void (PausableBattle::*way)());
};
