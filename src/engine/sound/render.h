// Turns a score into samples.
#pragma once
#include "engine/sound/samples.h"
#include "engine/sound/score.h"

Samples RenderSound(const SoundScore& score);

// Of one layer beside the others, for mixing them; the whole is brought to the game's common loudness afterwards.
float LayerLoudness(const SoundScore& score, std::size_t layer);
