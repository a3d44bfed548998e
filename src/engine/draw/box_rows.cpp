/*
 * Packs boxes into rows, first fit, with the same map of free lengths used twice: for the heights
 * between rows and for the widths inside each row. Taking splits a gap and giving back joins it
 * with its neighbours, so a row whose boxes have all returned is one full gap again and its height
 * goes back too.
 */
#include "engine/draw/box_rows.h"

#include <algorithm>

std::optional<int> Gaps::Take(int length) {
  const auto gap = std::ranges::find_if(gaps, [length](const auto& gap) { return gap.second >= length; });
  if (gap == gaps.end()) return {};
  const auto [start, whole] = *gap;
  gaps.erase(gap);
  if (whole > length) gaps.emplace(start + length, whole - length);
  return start;
}

void Gaps::GiveBack(int start, int length) {
  auto gap = gaps.emplace(start, length).first;
  const auto joinNext = [this](auto gap) {
    const auto next = std::next(gap);
    if (next == gaps.end() || gap->first + gap->second != next->first) return;
    gap->second += next->second;
    gaps.erase(next);
  };
  joinNext(gap);
  if (gap != gaps.begin()) joinNext(std::prev(gap));
}

std::optional<SDL_Point> BoxRows::Take(int boxWidth, int boxHeight) {
  constexpr int kStep = 8;  // boxes of nearly one height share a row
  // Rounded up to a multiple of 8: 17 becomes 24. A row of 24 takes it, one of 32 is above 24 + 6
  // and is passed over.
  const int height = (boxHeight + kStep - 1) / kStep * kStep;
  for (auto& [top, row] : used)
    if (row.height >= height && row.height <= height + height / 4)
      if (const std::optional<int> left = row.gaps.Take(boxWidth)) return SDL_Point{*left, top};
  // Checked before a row is taken: the new row then surely has room, and the last line may read
  // its result unasked.
  if (boxWidth > width) return {};
  const std::optional<int> top = rows.Take(height);
  if (!top) return {};
  Row& row = used.emplace(*top, Row{height, Gaps(width)}).first->second;
  return SDL_Point{*row.gaps.Take(boxWidth), *top};
}

void BoxRows::GiveBack(SDL_Point corner, int boxWidth) {
  const auto row = used.find(corner.y);
  row->second.gaps.GiveBack(corner.x, boxWidth);
  if (!row->second.gaps.Measure(width)) return;
  rows.GiveBack(corner.y, row->second.height);
  used.erase(row);
}
