/*
 * Gives the final stats of each kind of unit in the same two steps: base stats first, then
 * ApplyModifiers on top. Heroes, turrets and enemies are looked up by id, and an unknown id gives
 * default Stats that no modifier touches. The castle needs no id, and a guild boss brings its own
 * numbers.
 */
#include "data/units/guild_boss_data.h"
#include "data/units/static_unit_data.h"

namespace {
// The unit tables must be loaded before this is called.
const StaticUnitData& Units() { return *GameData::staticData.units; }
}  // namespace

Stats StatsUtils::CalculateHeroStats(HeroID id, Quality quality, int level, const StatsModifiers& modifiers) {
  const HeroData* hero = Units().GetHeroData(id);
  return hero ? ApplyModifiers(hero->CalculateBaseStats(quality, level), modifiers) : Stats();
}

Stats StatsUtils::CalculateTurretStats(TurretID id, Quality quality, int level, const StatsModifiers& modifiers) {
  const TurretData* turret = Units().GetTurretData(id);
  return turret ? ApplyModifiers(turret->CalculateBaseStats(quality, level), modifiers) : Stats();
}

Stats StatsUtils::CalculateEnemyStats(EnemyID id, int level, const StatsModifiers& modifiers) {
  const EnemyData* enemy = Units().GetEnemyData(id);
  return enemy ? ApplyModifiers(enemy->CalculateBaseStats(level), modifiers) : Stats();
}

Stats StatsUtils::CalculateCastleStats(int level, const StatsModifiers& modifiers) {
  return ApplyModifiers(Units().castle.CalculateBaseStats(level), modifiers);
}

Stats StatsUtils::CalculateGuildBossStats(const GuildBossData& boss, const StatsModifiers& modifiers) {
  // Only the turn-based values are filled in; the others keep their defaults.
  Stats stats;
  stats.attackTB = boss.attack;
  stats.maxHpTB = boss.hp;
  stats.defenseTB = boss.defense;
  stats.speedTB = boss.speed;
  return ApplyModifiers(stats, modifiers);
}
