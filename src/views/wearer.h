// Who wears something, or puts it on: one of the player's heroes, or a turret.
#pragma once
#include <string>

#include "core/ids.h"

class OwnedUnit;

struct Wearer {
  Wearer() = default;
  Wearer(HeroID id) : heroId(id) {}
  Wearer(TurretID id) : turretId(id) {}
  OwnedUnit* Unit() const;  // none while the player lacks him, or when nobody is named
  std::string Name() const;

  HeroID heroId{};
  TurretID turretId{};
};
