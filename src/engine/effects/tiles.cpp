/*
 * Draws a sprite repeated over a box, offset by a shift that UvScroll derives from game time.
 */
#include "engine/effects/tiles.h"

#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(Tiles)
COMPONENT(UvScroll)

void Tiles::Draw(Pen& pen, const Place& place) {
  if (sprite.empty()) return;
  const Sprite& picture = FindSprite(sprite);
  pen.DrawTiles(picture, place, size, {shift.x * picture.size.x, shift.y * picture.size.y});
}

void UvScroll::OnFrame() {
  // Whole pictures drop out, as they change nothing in a repeated pattern.
  const auto moved = [](float speed) { return float(std::fmod(Time::now * double(speed), 1)); };
  object.Get<Tiles>().shift = {moved(scrollSpeed_u), moved(scrollSpeed_v)};
}
