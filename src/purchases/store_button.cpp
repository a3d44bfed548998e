#include "purchases/store_button.h"

#include "engine/ui/costs.h"
#include "purchases/in_app_purchase_controller.h"

COMPONENT(StoreButton)

void StoreButton::OnCreate() {
  Costs::Mark(object);
  object.Get<Costs>().areMoney = true;
  object.Get<Button>().clicked.Connect(*this, [this] { Buy(); });
  InAppPurchaseController::Paid().Connect(*this, [this](const std::string& paid) {
    if (paid == product) bought();
  });
}

void StoreButton::Sell(const std::string& newProduct) {
  product = newProduct;
  txPrice->text = InAppPurchaseController::PriceText(product);
}

void StoreButton::Buy() {
  if (mayBuy && !mayBuy()) return;
  InAppPurchaseController::BuyProductID(product, *this, nullptr, purpose ? purpose() : "");
}
