// Lists of what a hero or turret could wear in one of its slots.
#pragma once
#include "core/ids/gears.h"
#include "views/wearer.h"

constexpr char kNoneFree[] = "You have none that is free. Chests and the challenges bring more.";

void OpenGearChoice(Wearer wearer, GearSlotType slot);
void OpenGemstoneChoice(Wearer wearer, int slot);
