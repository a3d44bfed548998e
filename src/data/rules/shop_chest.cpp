// The shop's chests.
#include <cmath>

#include "core/game_config.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/profile/vip_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/rules/chest_utils.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
// ---- heroes
// Whom the player wishes for stands in the lot twice.
ChestLot HeroLot(const std::string& name, std::vector<const HeroData*> pool, int fragments) {
  // False sorts before true, so heroes that are not locked for summoning lead, then faction and id
  // decide. The pool is a copy, which leaves the caller's list in its order.
  std::ranges::sort(pool, {}, [](const HeroData* hero) {
    return std::tuple(GameConfig::Instance()->IsLockedSummon(hero->id), hero->factionType, hero->id);
  });
  ChestLot lot{.name = name};
  for (const HeroData* hero : pool) {
    const bool isWished = std::ranges::count(User().heroes.heroWishlist, int(hero->id)) > 0;
    // DrawFrom picks a prize by its position, so a second entry is a second chance. With ten
    // heroes and one wish the lot has eleven entries, two of them the wished hero's.
    lot.prizes.insert(lot.prizes.end(), isWished ? 2 : 1, RewardData(RewardHeroFragmentDetail{hero->id}, fragments));
  }
  return lot;
}

std::vector<ChestLot> HeroLots(bool isSuper) {
  const StaticUnitData& units = *GameData::staticData.units;
  const std::vector<const HeroData*> rare = units.heroes.GetSummonPoolHeroes(Tier::SR, isSuper),
                                     common = units.heroes.GetSummonPoolHeroes(Tier::R, isSuper);
  ChestLot rareHeroes = HeroLot(Localize("SR heroes"), rare, 20);
  ChestLot commonHeroes = HeroLot(Localize("R heroes"), common, 5);
  ChestLot turrets{.name = Localize("Turrets")};
  for (const TurretData* turret : units.turrets.GetSummonPoolTurrets(Tier::SR))
    turrets.prizes.push_back(RewardData(RewardTurretFragmentDetail{turret->id}, 10));

  // The bonus scales the share and isn't added to it: .15 with a bonus of .2 becomes .18.
  rareHeroes.share = (isSuper ? .15f : .1f) * (1 + VipUtils::GetSummonRateBonus());
  // What the rare heroes leave is split by the number of common heroes and turrets, so at least
  // one of either must exist. With 12 heroes, 8 turrets and a rare share of .1, the heroes get .9
  // * .6 = .54 and the turrets .36. Wishes don't enter, as common.size() counts each hero once.
  const float heroesAmongRest = float(common.size()) / float(common.size() + turrets.prizes.size());
  commonHeroes.share = (1 - rareHeroes.share) * heroesAmongRest;
  turrets.share = (1 - rareHeroes.share) * (1 - heroesAmongRest);
  return {rareHeroes, commonHeroes, turrets};
}

// ---- things
struct GearChance {
  GearSetID set;
  float share;
};
// Each of these tables adds up to 1, which DrawFrom relies on. Raising one share means lowering
// another, or the last row silently takes up the difference.
constexpr GearChance kGearsForGems[]{{GearSetID::LEGENDARY_1, .02f}, {GearSetID::ELITE_1, .08f},
                                     {GearSetID::RARE_2, .1f},       {GearSetID::RARE_1, .25f},
                                     {GearSetID::UNCOMMON_2, .2f},   {GearSetID::UNCOMMON_1, .35f}};
constexpr GearChance kGearsForMoney[]{{GearSetID::LEGENDARY_1, .04f},
                                      {GearSetID::ELITE_2, .05f},
                                      {GearSetID::ELITE_1, .16f},
                                      {GearSetID::RARE_2, .25f},
                                      {GearSetID::RARE_1, .5f}};

std::vector<ChestLot> GearLots(std::span<const GearChance> chances) {
  std::vector<ChestLot> lots;
  for (const auto& [set, share] : chances) {
    // The reference holds only until the next emplace_back, which may move the lots, so it must
    // not outlive this round of the loop. Each set named in a table needs its record, as the
    // result is used unchecked.
    ChestLot& lot = lots.emplace_back(GameData::staticData.gears->GetSetData(set)->GetName(), share);
    for (const GearData* gear : GameData::staticData.gears->GetListGearBySet(set))
      lot.prizes.push_back(RewardData(RewardGearDetail{gear->id}));
  }
  return lots;
}

struct GemstoneChance {
  int level;
  float share;
};
constexpr GemstoneChance kRareGemstones[]{{4, .005f}, {3, .015f}, {2, .05f}, {1, .93f}};
constexpr GemstoneChance kRoyalGemstones[]{{5, .02f}, {4, .13f}, {3, .85f}};

std::vector<ChestLot> GemstoneLots(std::span<const GemstoneChance> chances) {
  std::vector<ChestLot> lots;
  for (const auto& [level, share] : chances) {
    // The lot is made before its stones are known. A level without stones would keep its share and
    // leave DrawFrom nothing to pick.
    ChestLot& lot = lots.emplace_back(Localize("Gemstones of level {0}", level), share);
    for (const GemstoneData& stone : GameData::staticData.gemstones->gemstones)
      if (stone.level == level) lot.prizes.push_back(RewardData(RewardGemstoneDetail{stone.id}));
  }
  return lots;
}

// ---- opening
const RewardData& DrawFrom(const std::vector<ChestLot>& lots) {
  // Walks along the shares until the number falls inside one. With the royal table, .1 is not
  // below .02, so .08 remains; that is below .13, and the lot of level 4 is drawn.
  float luck = chance.Unit();
  // Rounding may leave a tiny remainder after the last share, and the last lot then takes it.
  const ChestLot* drawn = &lots.back();
  for (const ChestLot& lot : lots) {
    if (luck < lot.share) {
      drawn = &lot;
      break;
    }
    luck -= lot.share;
  }
  // An empty lot makes at() throw instead of reading past the end.
  return drawn->prizes.at(std::size_t(chance.Index(int(drawn->prizes.size()))));
}

// Varies an amount by a random factor and rounds to a whole number: 100 with .8 and 1.2 gives 80
// to 120.
int AboutOf(int amount, float least, float most) {
  return int(std::nearbyint(chance.Range(least, most) * float(amount)));
}
}  // namespace

bool IsHeroChest(ChestDetailType chest) {
  return chest == ChestDetailType::DELUXE || chest == ChestDetailType::DELUXE_SUPER;
}

bool IsGemstoneChest(ChestDetailType chest) {
  return chest == ChestDetailType::GEMSTONE_RARE || chest == ChestDetailType::GEMSTONE_ROYALE;
}

// Nothing is cached, because the hero lots depend on the wishlist and the VIP bonus, which differ
// by player and may change.
std::vector<ChestLot> ChestUtils::GetLots(ChestDetailType chest) {
  switch (chest) {
    case ChestDetailType::DELUXE: return HeroLots(false);
    case ChestDetailType::DELUXE_SUPER: return HeroLots(true);
    case ChestDetailType::GEMSTONE_RARE: return GemstoneLots(kRareGemstones);
    case ChestDetailType::GEMSTONE_ROYALE: return GemstoneLots(kRoyalGemstones);
    case ChestDetailType::GEARS: return GearLots(kGearsForMoney);
    case ChestDetailType::GEARS_BY_GEM: return GearLots(kGearsForGems);
  }
  throw std::runtime_error("no such chest");
}

// The lots are built once and serve all draws of the call. A hero chest adds gold and tokens
// before each drawn prize, so ten openings give thirty separate entries; gold and tokens are
// rolled anew each time. With times at 0 the result is empty.
std::vector<RewardData> ChestUtils::GetRandomRewards(ChestDetailType chest, int times) {
  const std::vector<ChestLot> lots = GetLots(chest);
  std::vector<RewardData> rewards;
  for (int i = 0; i < times; ++i) {
    if (IsHeroChest(chest)) {
      rewards.push_back({ItemType::GOLD, AboutOf(CampaignUtils::GetIdleGold(.5f), .8f, 1.2f)});
      rewards.push_back({ItemType::TOKEN_LEVEL_UP, AboutOf(CampaignUtils::GetIdleTokens(1), .5f, 1.5f)});
    }
    rewards.push_back(DrawFrom(lots));
  }
  return rewards;
}

// The lesson is about evolving the first hero.
std::vector<RewardData> ChestUtils::GetLessonRewards() {
  constexpr int kGold = 10'000;
  User().profile.OpenTutorialChest();
  // The number of fragments comes from the quality table, so the gift keeps matching the cost of
  // the first evolution when that is rebalanced.
  const int needed = GameData::staticData.units->GetQualityData(Quality::COMMON).fragmentEvolveNextLevel;
  return {{ItemType::GOLD, kGold}, RewardData(RewardHeroFragmentDetail{HeroID::DALTON}, needed)};
}
