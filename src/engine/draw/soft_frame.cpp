#include "engine/draw/soft_frame.h"

#include <span>

namespace {
constexpr int kTile = 32;  // pixels

class FingerprintMix {
public:
  explicit FingerprintMix(std::uint64_t start) : mix(start) {}
  void Add(std::uint64_t word) {
    mix = (mix ^ word) * 0x9E3779B97F4A7C15u;
    mix ^= mix >> 32;
  }
  template <class Part>
  void Add(std::span<const Part> parts) {  // these have no gaps
    static_assert(sizeof(Part) % sizeof(std::uint64_t) == 0);
    std::uint64_t word;
    for (const char *at = reinterpret_cast<const char*>(parts.data()), *end = at + parts.size_bytes(); at < end;
         at += sizeof word) {
      std::memcpy(&word, at, sizeof word);
      Add(word);
    }
  }
  std::uint64_t mix;
};

std::uint64_t FingerprintOf(const SoftOrder& order) {
  FingerprintMix all(order.picture ? order.picture->serial : 0);
  all.Add(std::span(&order.box, 1));
  all.Add(std::span(&order.tint, 1));
  if (order.mesh)
    all.Add(std::span(order.mesh->vertices));
  else
    all.Add(std::span(&order.mapping, 1));
  return all.mix;
}

bool HidesAll(const SoftOrder& order) {
  if (order.mesh || order.tint.a < 1) return false;
  return !order.picture || (order.picture->isOpaque && order.mapping.IsUpright());
}
}  // namespace

void SoftFrame::Begin(int width, int height, Color color) {
  const SoftBox size{0, 0, width, height};
  if (size != whole || color != behind) Forget();
  whole = size, behind = color;
  columns = (width + kTile - 1) / kTile;
  noted.assign(std::size_t(columns * ((height + kTile - 1) / kTile)), 0);
}

void SoftFrame::Add(SoftOrder order) {
  order.box = order.box.Cut(whole);
  if (order.box.IsEmpty()) return;
  const std::uint64_t fingerprint = FingerprintOf(order);
  const bool hidesAll = HidesAll(order);
  for (int row = order.box.top / kTile; row * kTile < order.box.bottom; ++row)
    for (int column = order.box.left / kTile; column * kTile < order.box.right; ++column) {
      const SoftBox tile = whole.Cut({column * kTile, row * kTile, (column + 1) * kTile, (row + 1) * kTile});
      std::uint64_t& all = noted[std::size_t(row * columns + column)];
      FingerprintMix mix(hidesAll && order.box.Holds(tile) ? 0 : all);
      mix.Add(fingerprint);
      all = mix.mix;
    }
  orders.push_back(std::move(order));
}

// Neighbours become one box: each costs a look at all orders.
void SoftFrame::FindChanged() {
  changed.clear();
  for (int top = 0; top < whole.bottom; top += kTile) {
    const int first = top / kTile * columns;
    const auto isChanged = [&](int column) {
      const auto tile = std::size_t(first + column);
      return painted.empty() || painted[tile] != noted[tile];
    };
    for (int column = 0; column < columns; ++column) {
      if (!isChanged(column)) continue;
      SoftBox box{column * kTile, top, 0, std::min(top + kTile, whole.bottom)};
      while (column < columns && isChanged(column)) ++column;
      box.right = std::min(column * kTile, whole.right);
      const auto isRightAbove = [&](const SoftBox& upper) {
        return upper.bottom == top && upper.left == box.left && upper.right == box.right;
      };
      if (const auto upper = std::ranges::find_if(changed, isRightAbove); upper != changed.end())
        upper->bottom = box.bottom;
      else
        changed.push_back(box);
    }
  }
}

const std::vector<SoftBox>& SoftFrame::Paint(const SoftArea& onto) {
  FindChanged();
  for (const SoftBox& box : changed) PaintBox(onto.In(box));
  std::swap(noted, painted);
  orders.clear();
  return changed;
}

void SoftFrame::PaintBox(const SoftArea& area) const {
  const auto hides = [&](const SoftOrder& order) { return order.box.Holds(area) && HidesAll(order); };
  const auto ground = std::find_if(orders.rbegin(), orders.rend(), hides);
  if (ground == orders.rend()) SoftFill(area, behind);
  for (auto order = ground == orders.rend() ? orders.begin() : ground.base() - 1; order != orders.end(); ++order) {
    const SoftArea part = area.In(order->box);
    if (part.IsEmpty()) continue;
    if (order->mesh)
      order->picture ? SoftFill(*order->mesh, *order->picture, part) : SoftFill(*order->mesh, part);
    else if (order->picture)
      SoftCopy(*order->picture, order->mapping, part, order->tint);
    else
      SoftFill(part, order->tint);
  }
}
