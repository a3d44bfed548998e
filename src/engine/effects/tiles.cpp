#include "engine/effects/tiles.h"

#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(Tiles)

void Tiles::Draw(Pen& pen, const Place& place) {
  if (sprite.empty()) return;
  const Sprite& picture = FindSprite(sprite);
  const auto shift = [](float speed, float tile) { return float(std::fmod(Time::now * double(speed), double(tile))); };
  pen.DrawTiles(picture, place, size, {shift(roll.x, picture.size.x), shift(roll.y, picture.size.y)});
}
