// Small things strewn over the ground, at the same places every time.
#pragma once
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

class Scatter : public Visual {
public:
  std::vector<std::string> sprites;  // a name that comes twice is picked twice as often
  int count = 10, seed = 1;
  Vec2 size{100, 100};  // of the ground, in canvas units
  float free = 0;       // so wide a strip in its middle stays empty
  FIELDS_OF(Visual, sprites, count, seed, size, free)

  Scatter() { catchesTaps = false; }
  void OnCreate() override;
  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return size; }
  std::vector<std::string> SpriteNames() const override { return sprites; }

private:
  struct Thing {
    const Sprite* sprite;
    Vec2 at, scale;
  };
  std::vector<Thing> things;  // the farthest first
};
