// A new name for the player: the first one is free, every later one takes a ticket, which the store sells.
#include "core/ids/items.h"
#include "core/player_names.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/net/server_copy.h"
#include "startup/outside/player_account.h"

namespace {
constexpr char kTicket[] = "com.fellmarch.ticket.change.name";

class PopupChangeName : public BaseUI {
public:
  FIELDS_OF(BaseUI, input, noteFree, notePaid, btConfirm, icTicket, btBuyTicket, txPrice)

  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [this] { Confirm(); });
    input->entered.Connect(*this, [this](const std::string&) { Confirm(); });
    btBuyTicket->clicked.Connect(*this, [this] { Buy(); });
  }
  void OnEnable() override {
    input->SetValue("");
    input->Focus();
    txPrice->text = InAppPurchaseController::PriceText(kTicket);
    Refresh();
  }

private:
  Ref<InputField> input;
  Ref<Object> noteFree, notePaid, icTicket;
  Ref<Button> btConfirm, btBuyTicket;
  Ref<Text> txPrice;

  static bool IsFree() { return !User().profile.isChangedName; }
  static bool CanPay() { return IsFree() || ItemUtils::GetQuantityHave(ItemType::TICKET_CHANGE_NAME) > 0; }

  void Refresh() {
    noteFree->SetShown(IsFree());
    notePaid->SetShown(!IsFree());
    icTicket->SetShown(!IsFree());
    btConfirm->object.SetShown(CanPay());
    btBuyTicket->object.SetShown(!CanPay());
  }

  void Buy() {
    InAppPurchaseController::BuyProductID(kTicket, *this, [this] { Refresh(); });
  }

  void Confirm() {
    UIManager& screens = *UIManager::Instance();
    const std::string name = input->Value();
    if (name.empty()) return screens.Refuse("Please enter your name");
    if (!IsValidNickName(name)) return screens.ShowToastMessageError(MessageErrorType::INVALID_NAME);
    if (IsClosing() || !CanPay()) return;
    if (!IsFree()) ItemUtils::Consume(ItemType::TICKET_CHANGE_NAME, 1, "change_name");
    User().profile.ChangeName(name);
    Service<PlayerAccount>().IsLoggedIn() ? SaveHereAndOnServer() : User().Save(true);  // his guild reads it there
    screens.ShowToastMessage("Change name successfully");
    Close();
  }
};
COMPONENT(PopupChangeName)
}  // namespace
