// Some of what an event is played with, for an ad, for gems or for money: cells/event_shop_card.
#pragma once
#include "core/ids/items.h"
#include "engine/engine.h"

struct EventOffer {
  ItemType item = ItemType::GOLD;
  int quantity = 0;
  int priceGems = 0;
  std::string priceText;  // in money. With neither price it is free
  int vipPoints = 0;
  float bonus = 0;
  std::string stock;
  bool isInStock = true;
  bool isDaily = true;  // tomorrow it is in stock again
  bool hasDot = false;
  Action buy;
};

class BaseEventShopItem : public Component {
public:
  void Show(const EventOffer& offer);

  FIELDS(button, icItem, txSale, txQuantity, txStock, txPrice, txGems, txVipPoints, objFree, objNotify)
  void OnCreate() override;

private:
  Ref<Button> button;
  Ref<Image> icItem;
  Ref<Text> txSale, txQuantity, txStock, txPrice, txGems, txVipPoints;
  Ref<Object> objFree, objNotify;
  Action buy;
  bool isDaily = true;
};
