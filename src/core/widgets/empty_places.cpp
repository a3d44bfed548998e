// Shows the free places of a list whose things don't fill it, so that a bag with two things in it is still a bag.
// Stands beside a Grid and its Cells: with a Scroll its window is filled, as if the list went on when half a row
// remains; without one the last row.
//   { "name": "things", "EmptyPlaces": {}, "Grid": { "columns": 5 }, "Scroll": { "size": [690, 620] }, "Cells": ... }
#include <algorithm>
#include <cmath>

#include "engine/engine.h"

namespace {
class EmptyPlaces : public Visual {
public:
  std::string sprite = "ui/inset";
  FIELDS_OF(Visual, sprite)

  EmptyPlaces() { catchesTaps = false; }
  Vec2 Size() const override { return {}; }  // the list is as long as its things
  std::vector<std::string> SpriteNames() const override { return {sprite}; }

  void Draw(Pen& pen, const Place& place) override {
    const Grid& grid = object.Get<Grid>();
    const Vec2 pitch = grid.cell + grid.gap;
    const int taken = object.Get<Cells>().Count();
    int rows = (taken + grid.columns - 1) / grid.columns;
    Vec2 top = grid.Middle() + Vec2{0, grid.Size().y / 2};
    if (const Scroll* scroll = object.Find<Scroll>()) {
      const float room = scroll->size.y - grid.padding.top - grid.padding.bottom + grid.gap.y;
      rows = std::max(rows, int(std::lround(room / pitch.y)));
      top = scroll->WindowMiddle() + Vec2{0, scroll->size.y / 2 + scroll->Offset()};
    }
    const Vec2 first = top - Vec2{float(grid.columns - 1) * pitch.x / 2, grid.padding.top + grid.cell.y / 2};
    for (int i = taken; i < rows * grid.columns; ++i) {
      const Vec2 way{float(i % grid.columns) * pitch.x, -float(i / grid.columns) * pitch.y};
      pen.DrawSprite(FindSprite(sprite), place.Moved(first + way), grid.cell);
    }
  }
};
COMPONENT(EmptyPlaces)
}  // namespace
