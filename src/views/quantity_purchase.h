// Sells as many of one item for gems as the player likes: cells/popup_quantity_purchase.
#pragma once
#include "core/ids.h"
#include "core/ui/base_ui.h"

class PopupQuantityPurchase : public BaseUI {
public:
  FIELDS_OF(BaseUI, btPurchase, btMinus, btPlus, txQuantityBuy, txPriceGem)
  void OnCreate() override;
  void OnEnable() override { SetQuantity(1); }

protected:
  struct Offer {
    ItemType item;
    int gemsEach;
    const char* trackingPosition;
  };
  virtual Offer GetOffer() const = 0;
  virtual void OnBought() = 0;

private:
  Ref<Button> btPurchase, btMinus, btPlus;
  Ref<Text> txQuantityBuy, txPriceGem;
  int quantityBuy = 1, priceGem = 0;

  void SetQuantity(int quantity);
  void ClickBtPurchase();
};
