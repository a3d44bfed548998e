// Lets the player see a hero or a turret at its best, in a battle that nobody can lose.
#pragma once
#include "core/ids.h"

void TryHero(HeroID hero, int outfit);
void TryTurret(TurretID turret);
