/*
 * Picks sprites, places, sizes and mirrorings from the seed once, when created, and from then on
 * only draws the stored list.
 */
#include "engine/ui/scatter.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/objects/model.h"

COMPONENT(Scatter)

void Scatter::OnCreate() {
  if (sprites.empty()) return;
  Random chance{std::uint64_t(seed)};
  for (int i = 0; i < count; ++i) {
    const Vec2 at{chance.Range(-size.x / 2, size.x / 2), chance.Range(-size.y / 2, size.y / 2)};
    const float scale = chance.Range(.75f, 1.2f), side = chance.Index(2) == 0 ? 1.f : -1.f;
    const std::string& sprite = sprites[std::size_t(chance.Index(int(sprites.size())))];
    // Checked after all the random picks for this thing, so a wider strip drops things without
    // moving the others.
    if (std::abs(at.x) >= free / 2) things.push_back({&FindSprite(sprite), at, {side * scale, scale}});
  }
  // Higher ones come first, so that lower ones are drawn over them.
  std::sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) { return a.at.y > b.at.y; });
}

void Scatter::Draw(Pen& pen, const Place& place) {
  for (const Thing& thing : things) pen.DrawSprite(*thing.sprite, place.Moved(thing.at).Scaled(thing.scale));
}
