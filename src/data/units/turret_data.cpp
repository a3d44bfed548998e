/*
 * Computes a turret's stats, finds its attribute and faction in their tables, and draws random
 * turrets for summons. A draw first collects the turrets of the wanted tier, then picks one by
 * index.
 */
#include "data/units/turret_data.h"

#include "data/game_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "data/units/unit_growth.h"

Stats TurretData::CalculateBaseStats(Quality quality, int level) const {
  // One for each grade from common to mythic. A smaller divisor lets the attack climb faster at
  // high levels.
  constexpr float kAttackDivisors[] = {38, 28, 23, 18, 14.5f, 11.5f};
  Stats stats(baseStats);
  // Only the attack depends on quality and level; all else stays as in baseStats.
  stats.attack = UnitGrowth::Attack(baseStats, tier, quality, level, kAttackDivisors);
  return stats;
}

const AttributeData& TurretData::GetAttributeData() const {
  return *GameData::staticData.attributes->GetData(attributeType);
}
const FactionData& TurretData::GetFactionData() const { return *GameData::staticData.factions->GetData(factionType); }
std::string TurretData::Avatar() const { return Format("turret/{0}", int(id)); }

StaticTurretData::StaticTurretData() : StaticTable("tables/turrets") {
  // The summon pool does not test isLocked itself and relies on this.
  LeaveOut([](const TurretData& turret) { return turret.isLocked; });
}

std::vector<const TurretData*> StaticTurretData::GetSummonPoolTurrets(Tier tier) const {
  std::vector<const TurretData*> pool;
  for (const TurretData& turret : *this)
    if (turret.tier == tier) pool.push_back(&turret);
  return pool;
}

const TurretData* StaticTurretData::GetSummonRandomTurretID(Tier tier) const {
  const std::vector<const TurretData*> pool = GetSummonPoolTurrets(tier);
  // A tier without turrets gives null, which callers must expect.
  return pool.empty() ? nullptr : pool[std::size_t(chance.Index(int(pool.size())))];
}
