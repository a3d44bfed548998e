/*
 * Computes a hero's stats for a quality and level, and chooses heroes for summons. Turn-based
 * stats come in two steps: values common to all heroes of that quality and level, which are kept
 * once computed, and then the hero's own multipliers. Campaign attack goes its own way through
 * UnitGrowth and depends on the tier as well.
 */
#include "data/units/hero_data.h"

#include <map>

#include "core/game_config.h"
#include "data/game_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "data/units/unit_growth.h"

namespace {
// How the turn-based stats of one grade grow beside the even steps that all have.
struct GrowthTB {
  float attackDivisor, hpDivisor, attackPower;
};
constexpr GrowthTB kGrowthTB[] = {{2200, 2000, 0.5f}, {2200, 1300, 0.5f}, {1300, 1000, 1},
                                  {1100, 700, 1},     {950, 700, 1},      {800, 670, 1}};

float WorthOfLevelTB(int gained) {
  // Only multiples of 20 up to 300 get past this line: 20 to 120 are worth 3, 160 and 180 are
  // worth 8, and 200 to 300 are worth 10. All others, such as 150 or 320, are worth 1.
  if (gained % 20 != 0 || gained > 300) return 1;
  if (gained <= 120) return 3;
  if (gained == 140) return 5;
  return gained <= 180 ? 8 : 10;
}

struct StatsTB {
  float attack, hp, defense, speed;
};

// What all heroes of a grade and level have before their own factors.
StatsTB GrowTB(Quality quality, int level) {
  const GrowthTB& growth = kGrowthTB[UnitGrowth::Grade(quality)];
  const float grade = float(quality), step = std::pow(1.25f, grade);
  // A quality of value 2 starts with attack 10 * 1.44 = 14.4 and HP 50 * 1.44 = 72.
  const float attack = 10 * std::pow(1.2f, grade), hp = 50 * std::pow(1.2f, grade);
  const float defense = 40 * std::pow(1.15f, grade), speed = 40 * std::pow(1.05f, grade);
  const auto grown = [&](float start, auto valueAt) {
    return UnitGrowth::Grown(start, level, [&](int gained) { return valueAt(float(gained)); }, WorthOfLevelTB);
  };
  const auto attackAt = [&](float gained) {
    // Any attackPower other than 1 is taken as a square root, so a new value in the table needs a
    // change here.
    const float even = growth.attackPower == 1 ? gained : std::sqrt(gained);
    return attack + step * gained + UnitGrowth::Steep(int(gained)) / growth.attackDivisor + even;
  };
  const auto hpAt = [&](float gained) {
    return hp + 5 * step * gained + gained * gained * gained / growth.hpDivisor + gained;
  };
  const auto slowly = [](float start) {
    // Captures start by value, since the inner function outlives the outer one's parameter.
    // Defense and speed gain 2.4 for each level: 24 after ten.
    return [start](float gained) { return start + 0.4f * gained + gained + gained; };
  };
  return {grown(attack, attackAt), grown(hp, hpAt), grown(defense, slowly(defense)), grown(speed, slowly(speed))};
}

// Random teams are found by trying thousands of heroes, many of the same grade and level.
const StatsTB& GrownTB(Quality quality, int level) {
  // The key holds no hero, so nothing of a single hero may enter GrowTB. A std::map doesn't move
  // its entries, which keeps returned references valid while others are added.
  static std::map<std::pair<Quality, int>, StatsTB> known;
  const auto [place, isNew] = known.try_emplace({quality, level});
  if (isNew) place->second = GrowTB(quality, level);
  return place->second;
}
}  // namespace

Stats HeroData::CalculateBaseStats(Quality quality, int level) const {
  constexpr float kAttackDivisors[] = {40, 30, 25, 20, 16, 13};
  Stats stats(baseStats);
  // Only attack and the four turn-based stats are replaced; the others stay as in baseStats.
  stats.attack = UnitGrowth::Attack(baseStats, tier, quality, level, kAttackDivisors);
  const StatsTB& grown = GrownTB(quality, level);
  stats.attackTB = grown.attack * attackMultiplyTB;
  stats.maxHpTB = grown.hp * hpMultiplyTB;
  stats.defenseTB = grown.defense * defMultiplyTB;
  stats.speedTB = grown.speed * speedMultiplyTB;
  return stats;
}

const AttributeData& HeroData::GetAttributeData() const {
  return *GameData::staticData.attributes->GetData(attributeType);
}
const FactionData& HeroData::GetFactionData() const { return *GameData::staticData.factions->GetData(factionType); }
std::string HeroData::Avatar() const { return Format("hero/{0}", int(id)); }
std::string HeroData::SfxVoice() const { return Format("voices/{0}", int(id)); }

const OutfitData* HeroData::GetOutfitData(int outfit) const {
  for (const OutfitData& data : outfits)
    if (data.id == outfit) return &data;
  // Null tells callers that the hero has no such outfit; BattleHeroData::GetModifiers then adds
  // nothing for it.
  return nullptr;
}
int HeroData::GetAvailableOutfits() const {
  return int(
      std::count_if(outfits.begin(), outfits.end(), [](const OutfitData& outfit) { return outfit.IsUnlocked(); }));
}

StaticHeroData::StaticHeroData() : StaticTable("tables/heroes") {
  // Locked heroes are left out when the table is built, so the summon pool needs no test for them.
  LeaveOut([](const HeroData& hero) { return hero.isLocked; });
}

std::vector<const HeroData*> StaticHeroData::GetSummonPoolHeroes(Tier tier, bool isSummonAllHeroes) const {
  std::vector<const HeroData*> pool;
  for (const HeroData& hero : *this)
    if (hero.tier == tier && !hero.isHideSummon &&
        (isSummonAllHeroes || !GameConfig::Instance()->IsLockedSummon(hero.id)))
      pool.push_back(&hero);
  return pool;
}

const HeroData* StaticHeroData::GetSummonRandomHeroID(Tier tier, bool isSummonAllHeroes) const {
  const std::vector<const HeroData*> pool = GetSummonPoolHeroes(tier, isSummonAllHeroes);
  // Null for an empty pool, which callers must expect. The pool is built anew for each draw, so a
  // changed lock counts at once.
  return pool.empty() ? nullptr : pool[std::size_t(chance.Index(int(pool.size())))];
}
