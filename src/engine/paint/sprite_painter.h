// Paints recipes: layer over layer, then the outline and the shadow of all. That takes up to 0.3 s, so it may happen
// beside the game; what only the game's own thread may ask, fonts and other recipes, is found before.
// Players keep what was painted on disk: whoever changes how it looks raises kPainterVersion in sprites.cpp.
#pragma once
#include "engine/paint/picture.h"
#include "engine/paint/recipe.h"

struct FoundRecipe {
  struct Layer {
    RecipeLayer layer;
    Picture glyph;                   // or a text
    Vec2 shift;                      // of its middle, in pixels of its own
    std::vector<FoundRecipe> inner;  // one, when it is another sprite
  };
  Recipe recipe;
  std::vector<Layer> layers;
};

// The density is pixels per unit. Both throw for what can't be painted.
FoundRecipe FindParts(const Recipe& recipe, float density);
Picture PaintRecipe(const FoundRecipe& found, float density);  // from any thread; padding included
