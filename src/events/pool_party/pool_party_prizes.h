// The pool party's prizes, on a tab for lottery numbers and one for tickets.
#pragma once
#include "core/ui/base_ui.h"

ENUM(PopupEventPoolPartyPrizeTab, Lottery, Ticket)

class PopupEventPoolyPartyPrizes : public BaseUI {
public:
  void Open(PopupEventPoolPartyPrizeTab tab);

  FIELDS_OF(BaseUI, tabLottery, tabTicket, viewLottery, viewTicket)
  void OnCreate() override;
  void OnEnable() override;
  void CheckNotify() override;

private:
  Ref<Toggle> tabLottery, tabTicket;
  Ref<Object> viewLottery, viewTicket;
  void ShowView(PopupEventPoolPartyPrizeTab tab);
};
