// The castle's turrets. The numbers are stored.
#pragma once
#include "engine/base/enums.h"

ENUM(TurretID, NONE, GATLING, ICE_BLASTER, BALISTA, TESLA)
