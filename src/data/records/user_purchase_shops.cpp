// What was bought in the shops of arena, dungeon, maze and guild, and whom the first two sell this week.
#include "core/debug_custom.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/modes/arena_season_data.h"
#include "data/modes/dungeon_data.h"
#include "data/records/user_purchase_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

namespace {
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

int UserPurchaseData::GetArenaItemBuyCount(ItemType item) const { return shopArenaItemBuyCount.ValueOr(item, 0); }
int UserPurchaseData::GetArenaHeroBuyCount(HeroID hero) const { return shopArenaHeroBuyCount.ValueOr(hero, 0); }
int UserPurchaseData::GetArenaGearBuyCount(GearID gear) const { return shopArenaGearBuyCount.ValueOr(gear, 0); }
int UserPurchaseData::GetDungeonItemBuyCount(ItemType item) const { return shopDungeonItemBuyCount.ValueOr(item, 0); }
int UserPurchaseData::GetDungeonHeroBuyCount(HeroID hero) const { return shopDungeonHeroBuyCount.ValueOr(hero, 0); }
int UserPurchaseData::GetMazeItemBuyCount(ItemType item) const { return shopMazeItemBuyCount.ValueOr(item, 0); }
int UserPurchaseData::GetGuildItemBuyCount(ItemType item) const { return shopGuildItemBuyCount.ValueOr(item, 0); }

void UserPurchaseData::BuyArenaItem(ItemType item) { CountPurchase(shopArenaItemBuyCount, item, &countBuyShopArena); }
void UserPurchaseData::BuyArenaHero(HeroID hero) { CountPurchase(shopArenaHeroBuyCount, hero, &countBuyShopArena); }
void UserPurchaseData::BuyArenaGear(GearID gear) { CountPurchase(shopArenaGearBuyCount, gear, &countBuyShopArena); }
void UserPurchaseData::BuyDungeonItem(ItemType item) {
  CountPurchase(shopDungeonItemBuyCount, item, &countBuyShopDungeon);
}
void UserPurchaseData::BuyDungeonHero(HeroID hero) {
  CountPurchase(shopDungeonHeroBuyCount, hero, &countBuyShopDungeon);
}
void UserPurchaseData::BuyMazeItem(ItemType item) { CountPurchase(shopMazeItemBuyCount, item); }
void UserPurchaseData::BuyGuildItem(ItemType item) { CountPurchase(shopGuildItemBuyCount, item); }

void UserPurchaseData::CountPurchase(IdMap<int>& counts, SavedId id, ProtectedInt* allTime) {
  ++counts[id];
  if (allTime) ++*allTime;
  isDataChanged = true;
}

void UserPurchaseData::SetNewWeekArenaHeroes(bool isRandom) {
  shopArenaHeroList = isRandom ? DrawHeroesOfTheWeek() : GameData::staticData.arenaSeason->sellHeroIds;
  isDataChanged = true;
  DebugCustom::LogFormat("[ShopArena] Random={0}, heroes={1}", isRandom, ToText(shopArenaHeroList));
}

void UserPurchaseData::SetNewWeekDungeonHeroes(bool isRandom) {
  shopDungeonHeroList = isRandom ? DrawHeroesOfTheWeek() : GameData::staticData.dungeon->sellHeroIds;
  isDataChanged = true;
  DebugCustom::LogFormat("[ShopDungeon] Random={0}, heroes={1}", isRandom, ToText(shopDungeonHeroList));
}
