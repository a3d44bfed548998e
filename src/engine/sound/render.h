// Turns a score into samples.
#pragma once
#include "engine/sound/samples.h"
#include "engine/sound/score.h"

Samples Render(const Score& score);
