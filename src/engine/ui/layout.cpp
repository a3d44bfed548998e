#include "engine/ui/layout.h"

#include <algorithm>

#include "engine/objects/engine_access.h"
#include "engine/objects/model.h"

COMPONENT(Row)
COMPONENT(Column)
COMPONENT(Grid)

void Layout::Arrange() {
  arranged.clear();
  Follow();
}

void Layout::Follow() {
  now.clear();
  for (const auto& child : EngineAccess::Children(object))
    if (EngineAccess::IsWanted(*child)) now.push_back({child.get(), BoxOf(*child), child->position, child->serial});
  if (now == arranged && !arranged.empty()) return;
  arranged = now;

  const Box inner = Place(arranged);
  const Box outer{inner.low - Vec2{padding.left, padding.bottom}, inner.high + Vec2{padding.right, padding.top}};
  const Vec2 half = outer.Size() * .5f, way = (outer.Middle() * -1 - half * anchor) * Axes();
  box = outer.Moved(way);
  for (const Item& item : arranged) item.object->position = item.place + way;
}

Vec2 Layout::Size() const {
  const_cast<Layout&>(*this).Follow();
  return box.Size();
}

Box Row::Place(std::vector<Item>& items) const {
  Box all;
  float x = 0;
  for (Item& item : items) {
    item.place.x = x - item.box.low.x;
    const Box placed = item.box.Moved(item.place);
    all = &item == &items.front() ? placed : all.With(placed);
    x = placed.high.x + gap;
  }
  return all;
}

Box Column::Place(std::vector<Item>& items) const {
  Box all;
  float y = 0;
  for (Item& item : items) {
    item.place.y = y - item.box.high.y;
    const Box placed = item.box.Moved(item.place);
    all = &item == &items.front() ? placed : all.With(placed);
    y = placed.low.y - gap;
  }
  return all;
}

Box Grid::Place(std::vector<Item>& items) const {
  const int count = int(items.size()), wide = std::max(1, isCentered ? std::min(columns, count) : columns);
  const int rows = (count + wide - 1) / wide;
  const Vec2 pitch = cell + gap;
  for (int i = 0; i < count; ++i) {
    const int row = i / wide, inRow = std::min(wide, count - row * wide);
    const float indent = isCentered ? float(wide - inRow) / 2 : 0;
    items[std::size_t(i)].place = {(float(i % wide) + indent) * pitch.x, -float(row) * pitch.y};
  }
  if (count == 0) return {};
  return {cell * -.5f - Vec2{0, float(rows - 1) * pitch.y}, cell * .5f + Vec2{float(wide - 1) * pitch.x, 0}};
}
