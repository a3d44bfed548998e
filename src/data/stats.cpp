/*
 * Computes a unit's stats from its base values and a list of modifiers, and derives combat power,
 * defence shares and stat names from them. One table of rows says which stat a type changes, how,
 * and within what limits. ApplyModifiers first gathers the values of each row and then applies the
 * rows in the table's order, so the order of the modifiers in the list does not matter beyond
 * rounding. A new type needs a row in that table to have an effect or a name.
 */
#include "data/stats.h"

#include <algorithm>
#include <array>

#include "core/debug_custom.h"
#include "core/localize_manager.h"

namespace {
using enum StatsModifierType;

// The difference shows when a type occurs more than once: 0.1 and 0.2 give x 1.3 as PERCENT, but
// 1.1 x 1.2 = 1.32 as TIMES_MORE.
enum class How {
  ADD,          // adds the sum of all such modifiers
  REPLACE,      // the sum is the value, whatever the unit has by itself
  PERCENT,      // multiplies by 1 + the sum
  TIMES,        // multiplies by each value above 0
  TIMES_MORE,   // multiplies by 1 + each value above 0
  SHARE_OF_HP,  // adds the sum times the HP
};

// As a bound of std::clamp, infinity leaves a finite value as it is.
constexpr float kNoLimit = std::numeric_limits<float>::infinity();

// The pointer to a member lets one loop change any stat without a case for each type.
struct ModifierRow {
  StatsModifierType type;
  float Stats::* stat;
  How how;
  const char* name = "";  // as players read it; some are never shown
  float lowest = -kNoLimit, highest = kNoLimit;
};

// All that can change a unit, in the order in which it does: amounts before percentages, HP before what depends on it.
constexpr ModifierRow kRows[] = {
    {ATTACK, &Stats::attack, How::ADD, "Attack"},
    {ATTACK_PERCENT, &Stats::attack, How::PERCENT, "Attack"},
    {SCALE_ATTACK, &Stats::attack, How::TIMES},
    {ATTACK_SPEED, &Stats::attackPerSecond, How::PERCENT, "Fire Rate", StatsUtils::MIN_ATTACK_PER_SECOND,
     StatsUtils::MAX_ATTACK_PER_SECOND},
    {CRIT_RATE, &Stats::critRate, How::ADD, "Crit Rate"},
    {CRIT_DAMAGE, &Stats::critDamage, How::ADD, "Crit Damage"},
    {INCREASE_BULLET, &Stats::increaseBullet, How::ADD},
    {EXTRA_DAMAGE_TO_BOSS, &Stats::extraDamageToBoss, How::ADD},
    {EXTRA_DAMAGE_TO_FROZEN_UNIT, &Stats::extraDamageToFrozenEnemy, How::ADD, "Extra damage to frozen units"},
    {EXTRA_DAMAGE_TO_BURNING_UNIT, &Stats::extraDamageToBurningEnemy, How::ADD, "Extra damage to burning units"},
    {EXTRA_DAMAGE_TO_BLEEDING_UNIT, &Stats::extraDamageToBleedingEnemy, How::ADD, "Extra damage to bleeding units"},
    {EXTRA_DAMAGE_TO_PARALYZED_UNIT, &Stats::extraDamageToParalyzedEnemy, How::ADD},
    {EXTRA_DAMAGE_TO_POISON_UNIT, &Stats::extraDamageToPoisonEnemy, How::ADD, "Extra damage to poisoned units"},
    {PURE_DAMAGE, &Stats::pureDamage, How::ADD, "Pure Damage", 0, 1},
    {DEF_BREAK, &Stats::defensePierce, How::REPLACE, "Def Pierce", 0, 1},
    {INCREASE_ATTACK_RANGE, &Stats::attackRange, How::ADD, "", 0, StatsUtils::MAX_RANGER_ATTACK},

    {MAX_HP, &Stats::maxHp, How::ADD, "HP"},
    {MAX_HP_PERCENT, &Stats::maxHp, How::PERCENT, "HP"},
    {SCALE_HP, &Stats::maxHp, How::TIMES},
    {REGEN_HP_BY_PERCENT_MAX_HP, &Stats::regenHpPerSecond, How::SHARE_OF_HP},
    {DEF, &Stats::defense, How::ADD, "Defense"},
    {DEF_PERCENT, &Stats::defense, How::PERCENT, "Defense"},
    {DAMAGE_REDUCTION, &Stats::reduceDamageTaken, How::ADD, "Damage Reduction", 0, StatsUtils::MAX_REDUCE_DAMAGE_TAKEN},
    {IMMUNE_EFFECTS, &Stats::immuneEffects, How::ADD},
    {AMPLIFY_DAMAGE_TAKEN, &Stats::amplifyDamageTaken, How::ADD},

    {MOVE_SPEED, &Stats::moveSpeed, How::PERCENT, "", StatsUtils::MIN_MOVE_SPEED, StatsUtils::MAX_MOVE_SPEED},
    {DECREASE_COOLDOWN, &Stats::decreaseCooldown, How::ADD, "Decrease Skill Cooldown", 0,
     StatsUtils::MAX_DECREASE_COOLDOWN},
    {DECREASE_MP_COST, &Stats::decreaseMpCost, How::ADD, "Decrease MP Cost", 0, StatsUtils::MAX_DECREASE_MP_COST},
    {MAX_MP_BY_POINT, &Stats::maxMp, How::ADD},
    {MAX_MP_BY_PERCENT, &Stats::maxMp, How::PERCENT},
    {REGEN_MP_BY_POINT, &Stats::regenMpPerSecond, How::ADD},
    {REGEN_MP_BY_PERCENT, &Stats::regenMpPerSecond, How::PERCENT},
    {CASTLE_MP, &Stats::buffCastleMp, How::ADD, "Base's Max MP [of the castle]"},
    {CASTLE_HP, &Stats::buffCastleHp, How::ADD, "Base's Max HP [of the castle]"},
    {CASTLE_DEF, &Stats::buffCastleDef, How::ADD, "Base's Defense [of the castle]"},

    {ATTACK_TB, &Stats::attackTB, How::ADD, "Attack"},
    {ATTACK_PERCENT_TB, &Stats::attackTB, How::PERCENT, "Attack"},
    {SCALE_ATTACK_TB, &Stats::attackTB, How::TIMES_MORE},
    {MAX_HP_TB, &Stats::maxHpTB, How::ADD, "HP"},
    {MAX_HP_PERCENT_TB, &Stats::maxHpTB, How::PERCENT, "HP"},
    {SCALE_HP_TB, &Stats::maxHpTB, How::TIMES_MORE},
    {DEF_TB, &Stats::defenseTB, How::ADD, "Defense"},
    {DEF_PERCENT_TB, &Stats::defenseTB, How::PERCENT, "Defense"},
    {SCALE_DEF_TB, &Stats::defenseTB, How::TIMES_MORE},
    {SPEED_TB, &Stats::speedTB, How::ADD, "Speed"},
    {SPEED_PERCENT_TB, &Stats::speedTB, How::PERCENT, "Speed"},
    {CRIT_RATE_TB, &Stats::critRateTB, How::ADD, "Crit Rate"},
    {CRIT_DAMAGE_TB, &Stats::critDamageTB, How::ADD, "Crit Damage"},
    {SKILL_DAMAGE_TB, &Stats::skillDamageTB, How::ADD, "Skill Damage"},
    {ACCURACY_TB, &Stats::accuracyTB, How::ADD, "Accuracy"},
    {PURE_DAMAGE_TB, &Stats::pureDamageTB, How::ADD, "Pure Damage"},
    {EXTRA_DAMAGE_TO_STRENGTH_TB, &Stats::extraDamageToStrengthTB, How::ADD, "Extra damage to Strength heroes"},
    {EXTRA_DAMAGE_TO_AGILITY_TB, &Stats::extraDamageToAgilityTB, How::ADD, "Extra damage to Agility heroes"},
    {EXTRA_DAMAGE_TO_INTELLIGENCE_TB, &Stats::extraDamageToIntelligenceTB, How::ADD,
     "Extra damage to Intelligence heroes"},
    {EXTRA_DAMAGE_TO_FROZEN_UNIT_TB, &Stats::extraDamageToFrozenEnemyTB, How::ADD, "Extra damage to frozen units"},
    {EXTRA_DAMAGE_TO_BURNING_UNIT_TB, &Stats::extraDamageToBurningEnemyTB, How::ADD, "Extra damage to burning units"},
    {EXTRA_DAMAGE_TO_BLEEDING_UNIT_TB, &Stats::extraDamageToBleedingEnemyTB, How::ADD,
     "Extra damage to bleeding units"},
    {EXTRA_DAMAGE_TO_PARALYZED_UNIT_TB, &Stats::extraDamageToParalyzedEnemyTB, How::ADD,
     "Extra damage to paralyzed units"},
    {EXTRA_DAMAGE_TO_POISON_UNIT_TB, &Stats::extraDamageToPoisonedEnemyTB, How::ADD, "Extra damage to poisoned units"},
    {AMPLIFY_DAMAGE_DEALT_TB, &Stats::amplifyDamageDealtTB, How::ADD},
    {SKILL_IGNORE_DEF_TB, &Stats::skillIgnoreDefTB, How::ADD},
    {MAX_HP_DAMAGE_TB, &Stats::maxHpDamageTB, How::ADD, "", 0, 1},

    {BLOCK_TB, &Stats::blockTB, How::ADD, "Block"},
    {DEF_BREAK_TB, &Stats::defensePierceTB, How::ADD, "Def Pierce", 0, 1},
    {CC_RESISTANCE_TB, &Stats::ccResistanceTB, How::ADD, "Control Resistance"},
    {CRIT_RESISTANCE_TB, &Stats::critResistanceTB, How::ADD, "Crit Resistance"},
    {DAMAGE_REDUCTION_TB, &Stats::reduceDamageTakenTB, How::ADD, "Damage Reduction"},
    {HEAL_EFFECT_TB, &Stats::healEffectTB, How::ADD, "Healing effect"},
    {AMPLIFY_DAMAGE_TAKEN_TB, &Stats::amplifyDamageTakenTB, How::ADD},
    {HEAL_RECEIVED_TB, &Stats::healReceivedTB, How::ADD, "Healing effect"},
    {REDUCE_DAMAGE_OVER_TIME_TB, &Stats::reduceDamageOverTimeTB, How::ADD, "Damage Over Time [how much less he takes]",
     0, StatsUtils::MAX_REDUCE_DAMAGE_OVER_TIME},
    {REDUCE_CRIT_DAMAGE_TAKEN_TB, &Stats::reduceCritDamageTakenTB, How::ADD, "", 0,
     StatsUtils::MAX_REDUCE_CRIT_DAMAGE_TAKEN},
    {IGNORE_HEAL_TB, &Stats::ignoreHealTB, How::ADD},
    {ENERGY_GAIN_FROM_HIT, &Stats::energyGainWhenHit, How::ADD},
    {IMMUNITY_STUN_TB, &Stats::immunityStunTB, How::ADD, "Stun Immunity"}};

// One past the last row. It marks a type without a row and is also the length of the sums in
// ApplyModifiers.
constexpr std::size_t kNoRow = std::size(kRows);

// Rows by the number of their type: stats are computed anew with every buff of a battle.
constexpr auto kRowOfType = [] {
  // SCALE_DEF_TB must have the highest number of all types in kRows: a higher one would index past
  // the array, which fails the build as this runs at compile time. Row numbers, kNoRow included,
  // have to fit into a byte.
  std::array<unsigned char, int(SCALE_DEF_TB) + 1> rows{};
  rows.fill(kNoRow);
  // If two rows had the same type, the later one would win and the first would get no modifiers.
  for (std::size_t row = 0; row < kNoRow; ++row) rows[int(kRows[row].type)] = row;
  return rows;
}();

// A negative number becomes a huge one in the cast, so it too gives kNoRow instead of an access
// outside the array.
std::size_t RowOf(StatsModifierType type) {
  return std::size_t(type) < kRowOfType.size() ? kRowOfType[std::size_t(type)] : kNoRow;
}

// Factors are gathered by multiplying from 1, all others by adding from 0.
bool IsFactor(How how) { return how == How::TIMES || how == How::TIMES_MORE; }

// Changes one stat by what was gathered for its row. It runs for rows without modifiers as well,
// so "sum" must then be neutral: 0, or 1 for a factor.
void Apply(const ModifierRow& row, float sum, Stats& stats) {
  float& stat = stats.*row.stat;
  switch (row.how) {
    case How::ADD: stat += sum; break;
    // Without such a modifier the sum is 0, and the stat becomes 0 even if the base had a value.
    case How::REPLACE: stat = sum; break;
    case How::PERCENT: stat *= 1 + sum; break;
    case How::TIMES:
    // Both kinds are alike here, since ApplyModifiers has already put the "1 +" into the product.
    case How::TIMES_MORE: stat *= sum; break;
    // Reads the HP as changed so far, so this row must stay below those of maxHp. With 1000 HP,
    // 0.02 adds 20 a second.
    case How::SHARE_OF_HP: stat += stats.maxHp * sum; break;
  }
  // Limits hold for the base value too: a unit with 0 attacks per second leaves with 0.1 even if
  // it has no modifiers. Each stat with a limit has a single row; with several, a limit would also
  // cut values between the steps.
  stat = std::clamp(stat, row.lowest, row.highest);
}
}  // namespace

// Takes over the real-time values only. What BaseStats lacks, such as critDamage and all
// turn-based stats, keeps its default of 0.
Stats::Stats(const BaseStats& base)
    : attack(base.attack),
      attackPerSecond(base.attackPerSecond),
      attackRange(base.attackRange),
      critRate(base.critRate),
      maxHp(base.maxHp),
      defense(base.defense),
      immuneEffects(base.immuneEffects),
      moveSpeed(base.moveSpeed),
      maxMp(base.maxMp),
      regenMpPerSecond(base.regenMpPerSecond) {}

// With attack 100 and the modifiers ATTACK 20, ATTACK_PERCENT 0.1 and 0.2, and SCALE_ATTACK 1.5,
// the attack becomes (100 + 20) x 1.3 x 1.5 = 234. Applying a second list to the result is not the
// same as applying both lists joined, because percentages would then multiply each other.
Stats StatsUtils::ApplyModifiers(const Stats& base, const StatsModifiers& modifiers) {
  std::array<float, kNoRow> sums{};
  for (std::size_t row = 0; row < kNoRow; ++row) sums[row] = IsFactor(kRows[row].how);
  for (const auto& [type, value] : modifiers) {
    const std::size_t row = RowOf(type);
    // A type without a row is passed over silently.
    if (row == kNoRow) continue;
    // A factor of 0 or less is ignored, so it can't wipe out a stat or turn its sign; TIMES_MORE
    // can therefore only raise one.
    if (!IsFactor(kRows[row].how))
      sums[row] += value;
    else if (value > 0)
      sums[row] *= kRows[row].how == How::TIMES ? value : 1 + value;
  }
  Stats stats = base;
  for (std::size_t row = 0; row < kNoRow; ++row) Apply(kRows[row], sums[row], stats);
  return stats;
}

// In real time this is the average damage per second, raised by the defence pierce; HP and defence
// don't count. Attack 100, 2 attacks a second, crit rate 0.25 and crit damage 0.5 give 2 x (75 +
// 25 x 2.5) = 275.
float Stats::GetCombatPower(bool isTurnBased) const {
  if (!isTurnBased)
    return (1 + defensePierce) * (attackPerSecond * (attack * (1 - critRate) + attack * critRate * (critDamage + 2)));
  // Average damage of a hit, where a critical one counts 1.5 + 2 x critDamageTB. Attack 1000, crit
  // rate 0.2 and crit damage 0.5 give 800 + 2.5 x 200 = 1300.
  const float hit = attackTB * (1 - critRateTB) + (2 * critDamageTB + 1.5f) * (critRateTB * attackTB);
  // The weights bring shares and amounts to one scale: 6000 HP add 1000, and a skill damage of 0.1
  // adds 100.
  return hit + pureDamageTB * (hit * 0.7f) + maxHpTB / 6 + defenseTB + skillDamageTB * 1000 + accuracyTB * 3216.67f +
         blockTB * 2416.67f + defensePierceTB * 1500 + ccResistanceTB * 3000 + reduceDamageTakenTB * 5000;
}

// The same defence is worth less at a higher level. At level 20 the divisor is 1000: defence 250
// takes away 0.25, and from 800 on it stays at 0.8. Negative defence gives 0, not extra damage.
float StatsUtils::GetDamageReducedByDefense(float defense, int level) {
  return std::clamp(defense / (25 * float(level) + 500), 0.0f, MAX_REDUCE_DAMAGE_BY_DEFENSE);
}
// Same shape with a smaller divisor: at level 50 it is 500, so defence 200 takes away 0.4.
float StatsUtils::GetDamageReduceByDefenseTB(float defense, int level) {
  return std::clamp(defense / float(8 * level + 100), 0.0f, MAX_REDUCE_DAMAGE_BY_DEFENSE);
}

std::string StatsUtils::GetStatName(StatsModifierType type) {
  const std::size_t row = RowOf(type);
  const std::string name = row == kNoRow ? "" : kRows[row].name;
  // Also reached by types that have a row but no name there; give the row a name before showing
  // such a type. The error is only logged, and the call goes on.
  if (name.empty()) DebugCustom::LogError("Not implements=" + NameOf(type));
  return Localize(name);
}

// Keeps types that occur in both lists as separate entries; ApplyModifiers gathers them. The lists
// must be two different objects, as a vector can't insert a range of itself.
StatsModifiers& operator+=(StatsModifiers& to, const StatsModifiers& more) {
  to.insert(to.end(), more.begin(), more.end());
  return to;
}
