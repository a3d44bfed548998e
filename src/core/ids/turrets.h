// The castle's turrets. The numbers are stored.
#pragma once
#include "core/ids.h"

IDS(TurretID, NONE, GATLING, ICE_BLASTER, BALISTA, TESLA)
