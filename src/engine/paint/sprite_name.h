// A sprite's name holds its recipe and what the recipe takes: "hat/felt?color=peat&band=gold".
#pragma once
#include <string>

#include "engine/base/ordered_map.h"

// Built from parts, for values that may hold any character.
std::string SpriteName(const std::string& recipe, const Dictionary<std::string>& arguments);

struct SpriteWords {
  std::string recipe;
  Dictionary<std::string> arguments;
};
SpriteWords ParseSpriteName(const std::string& name);  // throws for an argument without a value
