// A picture repeated over a box, which may roll on: a moving ground, falling rain. Turned ones are lines.
#pragma once
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

class Tiles : public Visual {
public:
  std::string sprite;
  Vec2 size{100, 100};
  Vec2 roll;  // canvas units in a second of game time
  FIELDS_OF(Visual, sprite, size, roll)

  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return size; }
  std::vector<std::string> SpriteNames() const override { return {sprite}; }
};
