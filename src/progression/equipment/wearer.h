// Who puts on what the player chooses: one of his heroes, or a turret.
#pragma once
#include "core/ids.h"

class OwnedUnit;

struct Wearer {
  Wearer() = default;
  Wearer(HeroID id) : heroId(id) {}
  Wearer(TurretID id) : turretId(id) {}
  OwnedUnit* Unit() const;  // none while the player lacks him

  HeroID heroId{};
  TurretID turretId{};
};
