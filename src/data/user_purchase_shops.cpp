// What was bought in the shops of arena, dungeon, maze and guild, and whom the first two sell this week.
#include "core/debug_custom.h"
#include "data/modes/arena_season_data.h"
#include "data/modes/dungeon_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

namespace {
// Looks up without adding an entry, so asking for something never bought gives 0 and leaves the
// save as it is.
int CountOf(const IdMap<int>& counts, SavedId id) {
  const int* count = counts.Find(id);
  return count ? *count : 0;
}

// Up to three heroes of tier R, followed by up to three of tier SR.
std::vector<HeroID> DrawHeroesOfTheWeek() {
  constexpr std::size_t kHeroesPerTier = 3;
  std::vector<HeroID> heroes;
  for (const Tier tier : {Tier::R, Tier::SR}) {
    std::vector<const HeroData*> pool = GameData::staticData.units->heroes.GetSummonPoolHeroes(tier, true);
    chance.Shuffle(pool);
    // Cutting the shuffled pool gives a random choice without drawing the same entry twice. A pool
    // of two stays at two, as resize would otherwise fill up with null pointers.
    pool.resize(std::min(pool.size(), kHeroesPerTier));
    for (const HeroData* hero : pool) heroes.push_back(hero->id);
  }
  return heroes;
}
}  // namespace

int UserPurchaseData::GetArenaItemBuyCount(ItemType item) const { return CountOf(shopArenaItemBuyCount, item); }
int UserPurchaseData::GetArenaHeroBuyCount(HeroID hero) const { return CountOf(shopArenaHeroBuyCount, hero); }
int UserPurchaseData::GetArenaGearBuyCount(GearID gear) const { return CountOf(shopArenaGearBuyCount, gear); }
int UserPurchaseData::GetDungeonItemBuyCount(ItemType item) const { return CountOf(shopDungeonItemBuyCount, item); }
int UserPurchaseData::GetDungeonHeroBuyCount(HeroID hero) const { return CountOf(shopDungeonHeroBuyCount, hero); }
int UserPurchaseData::GetMazeItemBuyCount(ItemType item) const { return CountOf(shopMazeItemBuyCount, item); }
int UserPurchaseData::GetGuildItemBuyCount(ItemType item) const { return CountOf(shopGuildItemBuyCount, item); }

// Items, heroes and gears have counts of their own but share one total: two items and one gear
// raise countBuyShopArena by 3.
void UserPurchaseData::BuyArenaItem(ItemType item) { CountPurchase(shopArenaItemBuyCount, item, &countBuyShopArena); }
void UserPurchaseData::BuyArenaHero(HeroID hero) { CountPurchase(shopArenaHeroBuyCount, hero, &countBuyShopArena); }
void UserPurchaseData::BuyArenaGear(GearID gear) { CountPurchase(shopArenaGearBuyCount, gear, &countBuyShopArena); }
void UserPurchaseData::BuyDungeonItem(ItemType item) {
  CountPurchase(shopDungeonItemBuyCount, item, &countBuyShopDungeon);
}
void UserPurchaseData::BuyDungeonHero(HeroID hero) {
  CountPurchase(shopDungeonHeroBuyCount, hero, &countBuyShopDungeon);
}
// Maze and guild purchases are counted by item only; no total is passed on.
void UserPurchaseData::BuyMazeItem(ItemType item) { CountPurchase(shopMazeItemBuyCount, item); }
void UserPurchaseData::BuyGuildItem(ItemType item) { CountPurchase(shopGuildItemBuyCount, item); }

// Notes the purchase and nothing else: price, limit and reward are not handled here, so a caller
// has to check the limit before.
void UserPurchaseData::CountPurchase(IdMap<int>& counts, SavedId id, ProtectedInt* allTime) {
  ++counts[id];
  // The pointer is null for shops without a total.
  if (allTime) ++*allTime;
  isDataChanged = true;
}

// Replaces the list of heroes on sale, either by a draw or by the fixed list of the season's
// table. The counts of heroes already bought are left alone.
void UserPurchaseData::SetNewWeekArenaHeroes(bool isRandom) {
  shopArenaHeroList = isRandom ? DrawHeroesOfTheWeek() : GameData::staticData.arenaSeason->sellHeroIds;
  isDataChanged = true;
}

void UserPurchaseData::SetNewWeekDungeonHeroes(bool isRandom) {
  shopDungeonHeroList = isRandom ? DrawHeroesOfTheWeek() : GameData::staticData.dungeon->sellHeroIds;
  isDataChanged = true;
}
