// "Refreshed after 07:59:01", kept right for as long as the label lives.
#pragma once
#include "engine/engine.h"

void ShowTimeToNewDay(Text& label);
void ShowTimeToNewWeek(Text& label);
void ShowTimeToNewMonth(Text& label);
