// Sells something for money and shows its price. The goods come whatever has become of the button.
//   { "name": "btBuy", "use": "cells/store_button", "StoreButton": { "product": "com.fellmarch.gold.1m" } }
//   btBuy->Sell(pack.product);      btBuy->bought.Connect(*this, [this] { Refresh(); });
#pragma once
#include "engine/engine.h"

class StoreButton : public Component {
public:
  std::string product;
  void Sell(const std::string& newProduct);  // instead of what the layout says

  std::function<bool()> mayBuy;          // asked at a tap, if there is one; it tells the player why not
  std::function<std::string()> purpose;  // asked at a tap: ToText of what Purchase::Purpose reads
  Signal<> bought;                       // its product has been paid out, also when that was asked for before a restart

  FIELDS(product, txPrice)
  void OnCreate() override;
  void OnEnable() override { Sell(product); }

private:
  Ref<Text> txPrice;
  void Buy();
};
