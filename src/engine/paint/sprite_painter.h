// Paints recipes: layer over layer, then the outline and the shadow of all.
#pragma once
#include "engine/paint/picture.h"
#include "engine/paint/recipe.h"

Picture PaintRecipe(const Recipe& recipe, float density);  // pixels per unit; padding included
