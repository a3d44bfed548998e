#include "purchases/store_button.h"

#include "purchases/in_app_purchase_controller.h"

COMPONENT(StoreButton)

void StoreButton::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { Buy(); });
}

void StoreButton::Sell(const std::string& newProduct) {
  product = newProduct;
  txPrice->text = InAppPurchaseController::PriceText(product);
}

void StoreButton::Buy() {
  if (mayBuy && !mayBuy()) return;
  InAppPurchaseController::BuyProductID(product, *this, [this] { bought(); }, purpose ? purpose() : "");
}
