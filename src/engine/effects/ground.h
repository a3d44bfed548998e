// For visuals whose parts lie in the world and not on their object: what they leave behind, what joins two others.
#pragma once
#include "engine/draw/view.h"
#include "engine/draw/visual.h"

// Canvas units from the world's origin, drawn as far from the visual's own place as they are in the world: so it holds
// inside and outside of canvases.
inline Place GroundUnder(const Visual& visual, const Place& place) {
  const float pixels = View::PixelsInUnit();
  Place ground{.at = place.at, .scale = {pixels, pixels}, .tint = place.tint, .isGrey = place.isGrey};
  return ground.Moved(visual.object.World() * -kUnitsInWorldUnit);
}
