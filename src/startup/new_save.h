// Another save takes the place of this one: that of an account, of a gift code, or of a new player.
#pragma once
#include <string>

#include "engine/objects/component.h"

// It is in the store when this returns, and the title, which comes after so many seconds, loads it. What must change
// together with it belongs into the same SaveTogether. A text that is no save changes nothing.
void GoOnWith(const std::string& wholeSave, float untilTitle = 0);

std::string WarningOfLoss();  // in red, below a question whose answer can cost something
