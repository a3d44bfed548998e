// Paints the shapes of recipes.
#pragma once
#include "engine/paint/picture.h"
#include "engine/paint/recipe.h"

// `size`: of the shape, unless the layer has its own; `density`: pixels of the picture a unit.
void PaintShape(Picture& picture, const RecipeLayer& layer, Vec2 size, float density);
