// The ways into the shop and its offers, and what the two remember until the game ends.
#pragma once
#include "core/ids/offers.h"
#include "core/ids/shop_tab.h"

void OpenShop(ShopTab tab);  // or tells him so
void OpenShopOffers(OfferPackageType view);
void OpenShopOffers();                // on today's gift while it waits, else on ChooseOffersView
OfferPackageType ChooseOffersView();  // the limited or, by a coin, the special ones: where there are any

struct ShopMemory {
  static ShopMemory& Instance();

  ShopTab curTab = ShopTab::GEMS;
  ShopType curShopType = ShopType::OFFER;
  OfferPackageType curView = OfferPackageType::DAILY;
  bool isNotifyLimited = true, isNotifyWeekly = true;  // the player hasn't looked at them yet
};

bool IsAnythingFreeInShop();            // gems or gold for a video
bool IsAnythingFree(ShopType section);  // ... or a chest for a key
bool IsNotifySpecialOffers();           // the investment has gems ready, or a selective package is left
