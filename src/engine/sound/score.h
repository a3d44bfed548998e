// Reads what a recipe's instruments play.
//   notes   "d4:2 f#4 a4:.5! - | x~"   name, octave and beats (else as long as the one before); ! louder, ~ softer,
//           - a rest, x the layer's own pitch, | for the eye only
//           "1 5 8 3+5"                tones of the chord that stands there: 1 root, 3 third, 8 root an octave higher;
//           + joins tones that sound together
//   chords  "Dm7:4 G Cmaj7:8"          repeated until the piece ends
#pragma once
#include "engine/sound/recipe.h"

struct SoundNote {
  float start = 0;   // seconds
  float length = 0;  // seconds that it is held
  float hertz = 0;
  float strength = 1;
};

struct SoundScore {
  SoundRecipe recipe;
  std::vector<std::vector<SoundNote>> layers;  // as in the recipe
  float seconds = 0;
};

SoundScore ReadScore(const SoundRecipe& recipe);  // throws for notes that can't be read

float NoteSeconds(const SoundLayer& layer, float length);  // until it has faded
