// A turret that the player owns. What all turrets of that name have in common is its TurretData.
#pragma once
#include "data/records/owned_unit.h"
#include "data/units/battle_data.h"

struct StaticTurretData;
struct TurretData;

class UserTurret : public OwnedUnit {
public:
  using ID = TurretID;
  static constexpr const char* kKind = "Turret";
  static const StaticTurretData& Table();

  UserTurret() = default;
  UserTurret(TurretID id, Quality quality, int level) : OwnedUnit(quality, level), id(int(id)) {}

  const TurretData* GetTurretData() const;  // none when the game no longer has the turret; not used yet
  BattleTurretData GetBattleTurretData() const;
  bool AutoEquipGemstones() { return OwnedUnit::AutoEquipGemstones(false); }

  int id = 0;
  FIELDS(id, quality, level, addedGemstones, gears)

private:
  BaseUserData& Record() const override;
  const TeamLevelUpCost& Costs() const override;
  Stats StatsWith(const StatsModifiers& modifiers) const override;
  float GetPowerWith(const IdMap<int>& gemstones, bool isTurnBased) const override;
};
