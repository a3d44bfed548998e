// What a unit can do in a battle, and what changes it. Fractions are written as 0.1 for 10 %.
//   Stats stats = StatsUtils::ApplyModifiers(base, {{StatsModifierType::ATTACK_PERCENT, 0.2f}});
#pragma once
#include <string>
#include <vector>

#include "core/ids.h"
#include "core/ids/stats.h"
#include "core/ids/units.h"
#include "engine/base/type_rules.h"

// A unit's own values for real-time battles, as its table has them.
struct BaseStats {
  float attack = 0, maxHp = 0, defense = 0, attackPerSecond = 0, attackRange = 0, critRate = 0, moveSpeed = 0;
  float immuneEffects = 0, maxMp = 0, regenMpPerSecond = 0;
  FIELDS(attack, maxHp, defense, attackPerSecond, attackRange, critRate, moveSpeed, immuneEffects, maxMp,
         regenMpPerSecond)
};

struct Stats {
  Stats() = default;
  explicit Stats(const BaseStats& base);

  float AttackRate() const { return 1 / attackPerSecond; }  // seconds between two attacks
  float DamagePerSecond() const { return attack * attackPerSecond; }
  float GetCombatPower(bool isTurnBased) const;

  // ---- real-time battles
  float attack = 0;
  float attackPerSecond = 0;
  float attackRange = 0;  // world units
  float critRate = 0;
  float critDamage = 0;      // on top of twice the damage
  float increaseBullet = 0;  // more projectiles a shot
  float extraDamageToBoss = 0, extraDamageToFrozenEnemy = 0, extraDamageToBurningEnemy = 0;
  float extraDamageToBleedingEnemy = 0, extraDamageToPoisonEnemy = 0, extraDamageToParalyzedEnemy = 0;
  float defensePierce = 0;  // share of the target's defence that does not count
  float pureDamage = 0;     // chance that an attack ignores defence
  float maxHp = 0;
  float regenHpPerSecond = 0;
  float defense = 0;
  float immuneEffects = 0;  // above 0: nothing freezes, stuns or pushes the unit
  float reduceDamageTaken = 0;
  float amplifyDamageTaken = 0;
  float moveSpeed = 0;
  float maxMp = 0;
  float regenMpPerSecond = 0;
  float decreaseMpCost = 0;
  float decreaseCooldown = 0;
  float buffCastleHp = 0, buffCastleMp = 0, buffCastleDef = 0;  // what the unit gives to its castle

  // ---- turn-based battles
  float attackTB = 0;
  float maxHpTB = 0;
  float defenseTB = 0;
  float speedTB = 0;
  float critRateTB = 0;
  float critDamageTB = 0;
  float skillDamageTB = 0;
  float accuracyTB = 0;    // against block
  float pureDamageTB = 0;  // more damage past the defence, as a share of 0.7 x the attack's damage
  float amplifyDamageDealtTB = 0;
  float skillIgnoreDefTB = 0;
  float maxHpDamageTB = 0;  // more damage, as a share of the target's HP
  float extraDamageToStrengthTB = 0, extraDamageToAgilityTB = 0, extraDamageToIntelligenceTB = 0;
  float extraDamageToFrozenEnemyTB = 0, extraDamageToBurningEnemyTB = 0, extraDamageToBleedingEnemyTB = 0;
  float extraDamageToPoisonedEnemyTB = 0, extraDamageToParalyzedEnemyTB = 0;
  float blockTB = 0;
  float defensePierceTB = 0;
  float critResistanceTB = 0;
  float reduceDamageTakenTB = 0;
  float amplifyDamageTakenTB = 0;
  float reduceDamageOverTimeTB = 0;
  float reduceCritDamageTakenTB = 0;
  float energyGainWhenHit = 0;  // points
  float healEffectTB = 0;       // healing given
  float healReceivedTB = 0;
  float ignoreHealTB = 0;  // above 0: can't be healed
  float ccResistanceTB = 0;
  float immunityStunTB = 0;  // above 0: can't be stunned
};

// One bonus, of whatever gives it: a talent, a gear, a skill. What the value means depends on the type.
struct StatsModifier {
  StatsModifierType type = StatsModifierType::NONE;
  float value = 0;
  FIELDS(type, value)
};
using StatsModifiers = std::vector<StatsModifier>;

struct StatsUtils {
  static constexpr float dpsBaseMultiply = 1.2f, dpsBaseGrowthMultiply = 1.25f;  // by each grade of heroes and turrets
  static constexpr float MIN_ATTACK_PER_SECOND = 0.1f, MAX_ATTACK_PER_SECOND = 15;
  static constexpr float MIN_MOVE_SPEED = 0.05f, MAX_MOVE_SPEED = 5;
  static constexpr float MAX_RANGER_ATTACK = 10.5f;
  static constexpr float MAX_REDUCE_DAMAGE_BY_DEFENSE = 0.8f;
  static constexpr float MAX_REDUCE_DAMAGE_TAKEN = 0.85f;
  static constexpr float MAX_REDUCE_DAMAGE_OVER_TIME = 0.75f;
  static constexpr float MAX_REDUCE_CRIT_DAMAGE_TAKEN = 0.8f;
  static constexpr float MAX_DECREASE_COOLDOWN = 0.4f;
  static constexpr float MAX_DECREASE_MP_COST = 0.6f;

  static Stats ApplyModifiers(const Stats& base, const StatsModifiers& modifiers);

  // A unit of that level with these modifiers. All is 0 for a unit that the tables don't have.
  static Stats CalculateHeroStats(HeroID id, Quality quality, int level, const StatsModifiers& modifiers);
  static Stats CalculateTurretStats(TurretID id, Quality quality, int level, const StatsModifiers& modifiers);
  static Stats CalculateEnemyStats(EnemyID id, int level, const StatsModifiers& modifiers);
  static Stats CalculateCastleStats(int level, const StatsModifiers& modifiers);
  static Stats CalculateGuildBossStats(const struct GuildBossData& boss, const StatsModifiers& modifiers);

  // The share of damage that a unit's defence takes away, in real-time and in turn-based battles.
  static float GetDamageReducedByDefense(float defense, int level);
  static float GetDamageReduceByDefenseTB(float defense, int level);

  // In the player's language.
  static std::string GetStatName(StatsModifierType type);
  static std::string GetText(const StatsModifier& bonus);                             // "Attack +3%"
  static std::string GetText(const StatsModifiers& bonuses);                          // a line for each
  static std::string GetText(const StatsModifiers& now, const StatsModifiers& next);  // ... "Attack +3% +1%"

  // No line of its own for the second word of "Crit Resistance": a short bonus breaks only before its figure.
  static std::string InOnePiece(std::string bonus);
};

// One list of bonuses behind another.
StatsModifiers& operator+=(StatsModifiers& to, const StatsModifiers& more);
inline StatsModifiers operator+(StatsModifiers first, const StatsModifiers& more) { return first += more; }
