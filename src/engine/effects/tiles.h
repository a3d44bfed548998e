// A picture repeated over a box. With a UvScroll it rolls on: a moving ground, falling rain. Turned ones are lines.
#pragma once
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

class Tiles : public Visual {
public:
  std::string sprite;
  Vec2 size{100, 100};
  FIELDS_OF(Visual, sprite, size)

  Vec2 shift;  // in pictures
  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return size; }
  std::vector<std::string> SpriteNames() const override { return {sprite}; }
  const Sprite* Ground() const override { return sprite.empty() ? nullptr : &FindSprite(sprite); }
};

// Moves the Tiles beside it, in pictures a second of game time.
class UvScroll : public Component {
public:
  float scrollSpeed_u = .5f, scrollSpeed_v = .5f;  // to the right and up
  FIELDS(scrollSpeed_u, scrollSpeed_v)
  void OnFrame() override;
};
