#include "data/records/token_shop.h"

#include "data/records/user_purchase_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
UserPurchaseData& Purchases() { return User().purchases; }

std::vector<const HeroData*> HeroesOfTheWeek(TokenShop shop) {
  std::vector<const HeroData*> heroes;
  for (const HeroID id : shop == TokenShop::ARENA ? Purchases().shopArenaHeroList : Purchases().shopDungeonHeroList)
    if (const HeroData* hero = GameData::staticData.units->GetHeroData(id)) heroes.push_back(hero);
  std::ranges::sort(heroes, {},
                    [](const HeroData* hero) { return std::tuple(-int(hero->tier), hero->factionType, hero->id); });
  return heroes;
}
}  // namespace

std::vector<ItemShopData> TokenShopData::GetShopItems() const {
  constexpr int kFragments = 30;
  std::vector<ItemShopData> items = shopData;
  if (priceCommonHero > 0)
    for (const HeroData* hero : HeroesOfTheWeek(shop))
      items.push_back({RewardData(RewardHeroFragmentDetail{hero->id}, kFragments), token,
                       hero->tier == Tier::SR ? priceRareHero : priceCommonHero});
  std::vector<GearID> gears = sellGearIds;
  std::ranges::sort(gears, std::greater());
  for (const GearID gear : gears) items.push_back({RewardData(RewardGearDetail{gear}), token, priceGear});
  return items;
}

int TokenShopData::GetLimit(const ItemShopData& item) const {
  const bool isGear = item.receiveData.gearDetail.has_value(), isHero = item.receiveData.heroFragmentDetail.has_value();
  switch (shop) {
    case TokenShop::ARENA: return isGear || isHero ? 1 : item.limitByWeek;
    case TokenShop::DUNGEON: return isHero ? 1 : item.limitByWeek;
    case TokenShop::GUILD: return item.limitByWeek;
    case TokenShop::MAZE: return item.limitByMonth;
  }
  return 0;
}

int TokenShopData::GetBuyCount(const ItemShopData& item) const {
  return Purchases().GetBuyCount(shop, item.receiveData);
}

void TokenShopData::CountPurchase(const ItemShopData& item) const { Purchases().CountPurchase(shop, item.receiveData); }
