// A picture from a recipe: "ui/button?color=gold".
#pragma once
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

ENUM(FillFrom, LEFT, RIGHT, BOTTOM, TOP)

class Image : public Visual {
public:
  std::string sprite;
  Vec2 size;       // 0: the sprite's own
  float fill = 1;  // shows only this part, as a bar does
  FillFrom from = FillFrom::LEFT;
  FIELDS_OF(Visual, sprite, size, fill, from)
  Flash flash;
  std::string instead;  // a sprite that shows for a while, as while a finger is on a button; empty: none

  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override;
  std::vector<std::string> SpriteNames() const override { return {sprite}; }
  const Sprite* Ground() const override { return fill >= 1 ? Found() : nullptr; }

private:
  mutable std::string foundName;
  mutable const Sprite *found = nullptr, *muted = nullptr;
  const Sprite* Found() const;  // null for no sprite
  const Sprite* Muted() const;  // as it looks switched off, whatever its colour: the pen takes what is left of it
};

// A plain area in its tint; with a clear one it only catches taps.
class Area : public Visual {
public:
  Vec2 size{100, 100};
  FIELDS_OF(Visual, size)
  void Draw(Pen& pen, const Place& place) override { pen.FillBox(place, size); }
  Vec2 Size() const override { return size; }
  bool HidesAll() const override { return true; }
};
