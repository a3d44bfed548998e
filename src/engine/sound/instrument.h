// Plays one note of one layer.
#pragma once
#include "engine/base/random.h"
#include "engine/sound/score.h"

std::vector<float> PlayNote(const SoundLayer& layer, float hertz, float length, Random& random);
