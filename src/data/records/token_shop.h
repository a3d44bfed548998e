// Shops that take the tokens of a game mode: content/tables/token_shops.json. What was bought is counted in
// User().purchases, by the week or, in the maze's shop, by the month.
#pragma once
#include "core/ids.h"
#include "core/ids/items.h"
#include "data/reward.h"
#include "data/static_table.h"

ENUM(TokenShop, ARENA, DUNGEON, GUILD, MAZE)

struct ItemShopData {
  RewardData receiveData;
  ItemType priceType = ItemType::TOKEN_ARENA;
  int price = 0;
  int limitByDay = 0, limitByWeek = 0, limitByMonth = 0;  // a shop reads the one by which its stock comes anew
  FIELDS(receiveData, priceType, price, limitByDay, limitByWeek, limitByMonth)
};

struct TokenShopData {
  std::vector<ItemShopData> GetShopItems() const;  // with this week's heroes

  int GetLimit(const ItemShopData& item) const;  // until the stock comes anew
  int GetBuyCount(const ItemShopData& item) const;
  bool IsSoldOut(const ItemShopData& item) const { return GetBuyCount(item) >= GetLimit(item); }
  void CountPurchase(const ItemShopData& item) const;

  TokenShop shop = TokenShop::ARENA;
  ItemType token = ItemType::TOKEN_ARENA;
  std::vector<ItemShopData> shopData;
  int priceCommonHero = 0, priceRareHero = 0;  // of some fragments; 0: it sells no heroes
  std::vector<GearID> sellGearIds;
  int priceGear = 0;
  FIELDS(shop, token, shopData, priceCommonHero, priceRareHero, sellGearIds, priceGear)
};

struct StaticTokenShopData : StaticTable<TokenShopData, &TokenShopData::shop> {
  StaticTokenShopData() : StaticTable("tables/token_shops") {}
};
