// Where a legion's prize is picked. Once it has one, the popup only shows what there is.
#pragma once
#include "core/ui/base_ui.h"
#include "events/legion_war/legion_war_rules.h"

class PopupSelectLegionReward : public BaseUI {
public:
  Signal<> confirmed;
  void Open(LegionSide newSide);

  FIELDS_OF(BaseUI, btConfirm, elements)
  void OnCreate() override;

private:
  Ref<Button> btConfirm;
  Ref<Cells> elements;
  LegionSide side = LegionSide::ANGEL;
  int rewardIndex = -1;  // the highlighted one

  void Reload();
  void OnSelectReward(int index);
};
