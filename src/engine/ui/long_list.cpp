/*
 * Shows a list of any length with only as many objects as the window can hold. Show() sets the
 * loader and SetCount() the length. Both end in Follow(), which also runs every late frame: it
 * reads the offset of the Scroll on the same object, then loads, places and hides rows to match.
 */
#include "engine/ui/long_list.h"

#include <algorithm>

#include "engine/objects/model.h"
#include "engine/ui/scroll.h"

COMPONENT(LongList)

void LongList::Show(Component& owner, int newCount, LoadRow newLoad) {
  lease = Lease(owner, Lease::DISABLED);
  load = std::move(newLoad);
  SetCount(std::size_t(newCount));
}

void LongList::SetCount(std::size_t value) {
  count = int(value);
  // Forgetting the indices makes Follow() load even those rows that stay in sight.
  for (RowInSight& row : rows) row.index = -1;
  Scroll& scroll = object.Get<Scroll>();
  if (scroll.Offset() > scroll.Most()) scroll.SetOffset(scroll.Most());
  Follow();
}

void LongList::JumpTo(int row) {
  object.Get<Scroll>().SetOffset(float(row) * rowHeight);
  Follow();
}

Vec2 LongList::Size() const { return {object.Get<Scroll>().size.x, float(count) * rowHeight}; }

void LongList::OnLateFrame() { Follow(); }

// Row i always takes object i modulo their number, so a row that stays in sight keeps its object.
void LongList::Follow() {
  if (!lease.Valid()) return;
  const Scroll& scroll = object.Get<Scroll>();
  // One more than fits, as a row may be cut at either edge: a window of 800 with rows of 110 gives
  // 8 + 1 = 9.
  const std::size_t most = std::size_t(std::ceil(scroll.size.y / rowHeight)) + 1;
  const int first = std::clamp(int(scroll.Offset() / rowHeight), 0, std::max(0, count - int(most)));
  const int end = std::min(count, first + int(most));
  if (rows.size() < most) rows.resize(most);
  bool isMoved = false;
  for (int index = first; index < end; ++index) {
    RowInSight& row = rows[std::size_t(index) % rows.size()];
    if (row.index == index) continue;
    if (!row.object) row.object = Object::Instantiate(file, &object);
    row.index = index;
    row.object->position = {0, -(float(index) + .5f) * rowHeight};
    row.object->Show();
    load(*row.object, index);
    isMoved = true;
  }
  for (int index = first; isMoved && index < end; ++index)  // the first in sight is the first child
    rows[std::size_t(index) % rows.size()].object->SetLast();
  for (RowInSight& row : rows)
    if (row.object && (row.index < first || row.index >= end)) {
      // A row that comes back must count as new, or it would be neither loaded nor shown again.
      row.index = -1;
      row.object->Hide();
    }
}
