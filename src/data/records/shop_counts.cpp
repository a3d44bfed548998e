#include "data/records/shop_counts.h"

#include "core/debug_custom.h"
#include "data/modes/arena_season_data.h"
#include "data/modes/dungeon_data.h"
#include "data/records/token_shop.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

namespace {
RewardData Sold(ItemType item) { return {item, 1}; }
RewardData Sold(HeroID hero) { return RewardData(RewardHeroFragmentDetail{hero}); }
RewardData Sold(GearID gear) { return RewardData(RewardGearDetail{gear}); }

std::vector<HeroID> DrawHeroesOfTheWeek() {
  constexpr std::size_t kHeroesPerTier = 3;
  std::vector<HeroID> heroes;
  for (const Tier tier : {Tier::R, Tier::SR}) {
    std::vector<const HeroData*> pool = GameData::staticData.units->heroes.GetSummonPoolHeroes(tier, true);
    chance.Shuffle(pool);
    pool.resize(std::min(pool.size(), kHeroesPerTier));
    for (const HeroData* hero : pool) heroes.push_back(hero->id);
  }
  return heroes;
}
}  // namespace

ShopCounts::Counter ShopCounts::CounterOf(TokenShop shop, const RewardData& sold) {
  const auto& gear = sold.gearDetail;
  const auto& hero = sold.heroFragmentDetail;
  switch (shop) {
    case TokenShop::ARENA:
      if (gear) return {shopArenaGearBuyCount, gear->id, &countBuyShopArena};
      if (hero) return {shopArenaHeroBuyCount, hero->id, &countBuyShopArena};
      return {shopArenaItemBuyCount, sold.type, &countBuyShopArena};
    case TokenShop::DUNGEON:
      if (hero) return {shopDungeonHeroBuyCount, hero->id, &countBuyShopDungeon};
      return {shopDungeonItemBuyCount, sold.type, &countBuyShopDungeon};
    case TokenShop::GUILD: return {shopGuildItemBuyCount, sold.type};
    case TokenShop::MAZE: return {shopMazeItemBuyCount, sold.type};
  }
  throw std::logic_error("no such shop");
}

int ShopCounts::GetBuyCount(TokenShop shop, const RewardData& sold) const {
  const Counter counter = const_cast<ShopCounts*>(this)->CounterOf(shop, sold);
  return counter.counts.ValueOr(counter.id, 0);
}

void ShopCounts::CountPurchase(TokenShop shop, const RewardData& sold) {
  const Counter counter = CounterOf(shop, sold);
  ++counter.counts[counter.id];
  if (counter.ever) ++*counter.ever;
  isDataChanged = true;
}

// ---- the same, named for each shop
int ShopCounts::GetArenaItemBuyCount(ItemType item) const { return GetBuyCount(TokenShop::ARENA, Sold(item)); }
int ShopCounts::GetArenaHeroBuyCount(HeroID hero) const { return GetBuyCount(TokenShop::ARENA, Sold(hero)); }
int ShopCounts::GetArenaGearBuyCount(GearID gear) const { return GetBuyCount(TokenShop::ARENA, Sold(gear)); }
int ShopCounts::GetDungeonItemBuyCount(ItemType item) const { return GetBuyCount(TokenShop::DUNGEON, Sold(item)); }
int ShopCounts::GetDungeonHeroBuyCount(HeroID hero) const { return GetBuyCount(TokenShop::DUNGEON, Sold(hero)); }
int ShopCounts::GetMazeItemBuyCount(ItemType item) const { return GetBuyCount(TokenShop::MAZE, Sold(item)); }
int ShopCounts::GetGuildItemBuyCount(ItemType item) const { return GetBuyCount(TokenShop::GUILD, Sold(item)); }

void ShopCounts::BuyArenaItem(ItemType item) { CountPurchase(TokenShop::ARENA, Sold(item)); }
void ShopCounts::BuyArenaHero(HeroID hero) { CountPurchase(TokenShop::ARENA, Sold(hero)); }
void ShopCounts::BuyArenaGear(GearID gear) { CountPurchase(TokenShop::ARENA, Sold(gear)); }
void ShopCounts::BuyDungeonItem(ItemType item) { CountPurchase(TokenShop::DUNGEON, Sold(item)); }
void ShopCounts::BuyDungeonHero(HeroID hero) { CountPurchase(TokenShop::DUNGEON, Sold(hero)); }
void ShopCounts::BuyMazeItem(ItemType item) { CountPurchase(TokenShop::MAZE, Sold(item)); }
void ShopCounts::BuyGuildItem(ItemType item) { CountPurchase(TokenShop::GUILD, Sold(item)); }

// ---- what begins anew
void ShopCounts::BeginShopWeek() {
  for (IdMap<int>* counts : {&shopArenaItemBuyCount, &shopArenaHeroBuyCount, &shopArenaGearBuyCount,
                             &shopDungeonItemBuyCount, &shopDungeonHeroBuyCount, &shopGuildItemBuyCount})
    counts->clear();
  SetNewWeekArenaHeroes(true);
  SetNewWeekDungeonHeroes(true);
}

void ShopCounts::SetNewWeekArenaHeroes(bool isRandom) {
  shopArenaHeroList = isRandom ? DrawHeroesOfTheWeek() : GameData::staticData.arenaSeason->sellHeroIds;
  isDataChanged = true;
  DebugCustom::LogFormat("[ShopArena] Random={0}, heroes={1}", isRandom, ToText(shopArenaHeroList));
}

void ShopCounts::SetNewWeekDungeonHeroes(bool isRandom) {
  shopDungeonHeroList = isRandom ? DrawHeroesOfTheWeek() : GameData::staticData.dungeon->sellHeroIds;
  isDataChanged = true;
  DebugCustom::LogFormat("[ShopDungeon] Random={0}, heroes={1}", isRandom, ToText(shopDungeonHeroList));
}
