// Sells something for money. What was paid comes by PurchaseDelivery, whatever has become of the button.
//   { "name": "btBuy", "use": "cells/store_button", "StoreButton": { "product": "com.fellmarch.gold.1m" } }
#pragma once
#include "engine/engine.h"

class StoreButton : public Component {
public:
  std::string product;
  void Sell(const std::string& newProduct);  // instead of what the layout says
  FIELDS(product, txPrice)

  void OnCreate() override;
  void OnEnable() override { Sell(product); }

private:
  Ref<Text> txPrice;
};

// The button can't be tapped again until the store has answered.
void BuyProduct(Button& button, const std::string& product);
