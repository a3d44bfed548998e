/*
 * Scales an enemy's base stats to a level, with growth numbers chosen by its category, and
 * describes in a few words how such an enemy fights. HP and defense grow without a limit on the
 * level, whereas attack stops growing at kLateLevel.
 */
#include "data/units/enemy_data.h"

#include "data/units/static_unit_data.h"

namespace {
struct Growth {
  float attack, hp, defense;
  float hpPower, hpDivisor;      // what outgrows the even steps
  float latePower, lateDivisor;  // the same beyond kLateLevel
};
constexpr int kLateLevel = 520;

const Growth& GrowthOf(EnemyCategory category) {
  static constexpr Growth balance{0.5f, 35, 1.5f, 2, 150, 2, 75}, fast{0.5f, 25, 1, 2, 225, 2, 110};
  static constexpr Growth ranged{0.5f, 25, 0.5f, 2, 225, 2, 110}, tanker{0.5f, 75, 4.5f, 2, 90, 2, 45};
  static constexpr Growth boss{1.5f, 2500, 4.5f, 2.75f, 15, 3, 7};
  switch (category) {
    case EnemyCategory::BALANCE: return balance;
    case EnemyCategory::FAST_MOVE: return fast;
    case EnemyCategory::RANGED: return ranged;
    case EnemyCategory::TANKER: return tanker;
    case EnemyCategory::BIG_BOSS: return boss;
  }
  // Reached only by a value outside the listed categories, which then grows like BALANCE.
  return balance;
}
}  // namespace

Stats EnemyData::CalculateBaseStats(int level) const {
  Stats stats(baseStats);
  // Level 1 is the base; the formulas would add even there, since 0 to a power is 0 but the later
  // terms must start from one gained level.
  if (level < 2) return stats;
  const Growth& growth = GrowthOf(category);
  const float gained = float(level - 1);
  stats.defense = std::pow(gained, 1.3f) + (0.2f * gained + (growth.defense * gained + baseStats.defense));

  // Past kLateLevel the late numbers apply to the whole sum, not just to the further levels. For
  // BALANCE the cubic part leaps from about 932,000 at level 520 to 1,875,000 at 521.
  const bool isLate = level > kLateLevel;
  stats.maxHp = std::pow(gained, isLate ? growth.latePower : growth.hpPower) +
                (gained * gained * gained / (isLate ? growth.lateDivisor : growth.hpDivisor) +
                 (growth.hp * gained + baseStats.maxHp));

  // From level 520 on this stays at 519.
  const float attackLevels = float(std::min(level, kLateLevel) - 1);
  const float damagePerSecond =
      std::pow(attackLevels, 0.1f) + ((stats.DamagePerSecond() + growth.attack * attackLevels) +
                                      std::pow(attackLevels, 2.4f) / (attackLevels < 126 ? 500.0f : 2000.0f));
  // Growth is reckoned in damage per second and then turned into damage per hit: 300 a second at
  // 1.5 attacks makes 200. So attackPerSecond must not be 0.
  stats.attack = damagePerSecond / baseStats.attackPerSecond;
  return stats;
}

const char* HowItFights(EnemyID id) {
  const EnemyData* enemy = GameData::staticData.units->GetEnemyData(id);
  // An unknown id is described like a BALANCE enemy.
  switch (enemy ? enemy->category : EnemyCategory::BALANCE) {
    case EnemyCategory::BALANCE: return "Fights hand to hand";
    case EnemyCategory::FAST_MOVE: return "Fast, but frail";
    case EnemyCategory::RANGED: return "Shoots from afar";
    case EnemyCategory::TANKER: return "Slow, and hard to bring down";
    case EnemyCategory::BIG_BOSS: return "A boss. Keep your skills for it!";
  }
  return "";
}

StaticEnemyData::StaticEnemyData() : StaticTable("tables/enemies") {}
