// A place on a leaderboard: a medal for the first three, a number for the others.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"

void ShowRank(Image& medal, Text& number, int rank);  // from 1 on; 0: not on it
