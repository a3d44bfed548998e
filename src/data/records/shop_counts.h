// How often the player has bought something in the shops that take tokens, since their stock came anew: each week, in
// the maze's shop each month. And whose fragments the arena and the dungeon sell this week.
#pragma once
#include "core/ids.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"

enum class TokenShop : int;
struct RewardData;

class ShopCounts : public BaseUserData {  // a part of the record of purchases
public:
  // Gears and heroes are counted one by one where a shop sells them by the piece, all else by its type.
  int GetBuyCount(TokenShop shop, const RewardData& sold) const;
  void CountPurchase(TokenShop shop, const RewardData& sold);

  // ---- the same, named for each shop; not used yet
  int GetArenaItemBuyCount(ItemType item) const;
  int GetArenaHeroBuyCount(HeroID hero) const;
  int GetArenaGearBuyCount(GearID gear) const;
  int GetDungeonItemBuyCount(ItemType item) const;
  int GetDungeonHeroBuyCount(HeroID hero) const;
  int GetMazeItemBuyCount(ItemType item) const;
  int GetGuildItemBuyCount(ItemType item) const;
  void BuyArenaItem(ItemType item);
  void BuyArenaHero(HeroID hero);
  void BuyArenaGear(GearID gear);
  void BuyDungeonItem(ItemType item);
  void BuyDungeonHero(HeroID hero);
  void BuyMazeItem(ItemType item);
  void BuyGuildItem(ItemType item);

  // ---- whose fragments are sold: drawn by lot, or those of the tables
  void SetNewWeekArenaHeroes(bool isRandom);
  void SetNewWeekDungeonHeroes(bool isRandom);

  ProtectedInt countBuyShopArena;         // ever
  std::vector<HeroID> shopArenaHeroList;  // of this week
  IdMap<int> shopArenaItemBuyCount, shopArenaHeroBuyCount, shopArenaGearBuyCount;
  ProtectedInt countBuyShopDungeon;
  std::vector<HeroID> shopDungeonHeroList;
  IdMap<int> shopDungeonItemBuyCount, shopDungeonHeroBuyCount;
  IdMap<int> shopMazeItemBuyCount, shopGuildItemBuyCount;

protected:
  void BeginShopWeek();

private:
  struct Counter {  // of one thing in one shop
    IdMap<int>& counts;
    SavedId id;
    ProtectedInt* ever = nullptr;
  };
  Counter CounterOf(TokenShop shop, const RewardData& sold);
};
