#include "core/widgets/store_button.h"

#include "startup/platform/marketplace.h"
#include "startup/platform/purchase_delivery.h"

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
