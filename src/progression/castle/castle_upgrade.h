// The three ways in which the castle grows: its walls, how much MP it holds, how fast MP comes back.
#pragma once
#include "progression/upgrade_button.h"

Requirement CastleLevelRequirement();
Requirement MaxMpRequirement();
Requirement RegenMpRequirement();

// What the dearest skill of the last team costs, when the castle can't hold so much; else 0. Nobody can cast it then.
float GetMpOutOfReach();
