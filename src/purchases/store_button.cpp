#include "purchases/store_button.h"

#include "purchases/purchase_delivery.h"
#include "startup/platform/marketplace.h"

COMPONENT(StoreButton)

void StoreButton::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { BuyProduct(object.Get<Button>(), product); });
}

void StoreButton::Sell(const std::string& newProduct) {
  product = newProduct;
  txPrice->text = Service<Marketplace>().Price(product);
}

void BuyProduct(Button& button, const std::string& product) {
  button.SetInteractable(false);
  PurchaseDelivery::Buy(product, [button = Ref(button)](bool) {
    if (button) button->SetInteractable(true);
  });
}
