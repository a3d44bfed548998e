// What yesterday's check-ins of a guild have earned.
#pragma once
#include "core/ui/base_ui.h"
#include "data/reward.h"

class PopupCheckinRewards : public BaseUI {
public:
  void Open(int members, const std::vector<RewardData>& received);

  FIELDS_OF(BaseUI, btConfirm, txNote, cellRewards)
  void OnCreate() override;
  void Back() override;

private:
  Ref<Button> btConfirm;
  Ref<Text> txNote;
  Ref<Cells> cellRewards;
  std::vector<RewardData> rewards;  // until the reward popup has shown them
};
