// How full something is: health, energy, progress. A tall one fills from below.
#pragma once
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

class Bar : public Visual {
public:
  float value = 1;  // 0 to 1
  float lost = 0;   // up to here what has just gone stays pale
  Vec2 size{120, 18};
  std::string color = "moss";  // of the palette
  FIELDS_OF(Visual, value, size, color)

  Bar() { catchesTaps = false; }
  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return size; }
  std::vector<std::string> SpriteNames() const override { return {"bar/back", "bar/fill?color=" + color}; }

private:
  std::string paintedColor;
  const Sprite *trough = nullptr, *filling = nullptr;

  void Fill(Pen& pen, const Place& place, const Sprite& sprite, float part) const;
};
