#include "core/ui/clear_height.h"

#include <cmath>

#include "engine/draw/view.h"
#include "engine/play/sight.h"

COMPONENT(StaysInSight)

namespace {
constexpr float kStep = 10;
constexpr float kNearness = 4;   // hides so much to stand a unit nearer
constexpr float kCrowded = 100;  // and to have a unit less air
constexpr float kButtonCounts = 2, kTextCounts = 4, kTitle = 43, kTitleCounts = 20;  // for each unit of its size
constexpr float kStaysCounts = 200;  // no edge of it is hidden to spare a text

float Shared(float lowA, float highA, float lowB, float highB) {
  return std::max(0.f, std::min(highA, highB) - std::max(lowA, lowB));
}

struct Used {
  PixelBox box;
  float counts;    // for each unit of it that is hidden
  float overhang;  // of what comes up: so much of that hides it, too
};
Used HowUsed(const PlaceInUse& place, float overhang) {
  if (place.object->FindAbove<StaysInSight>()) return {place.box, kStaysCounts, overhang};
  if (place.line >= kTitle) return {place.box, kTitleCounts, 0};
  return {place.box, place.line > 0 ? kTextCounts : kButtonCounts, 0};
}
}  // namespace

std::optional<float> FindClearHeight(const Object& own, const ClearHeightSearch& search) {
  const float pixels = View::PixelsInUnit(), edge = View::pixels.y / pixels / 2, side = View::pixels.x / pixels / 2;
  std::vector<Used> all;
  for (const PlaceInUse& place : FindInUse(own)) all.push_back(HowUsed(place, search.overhang));
  std::optional<float> best;
  float least = INFINITY;
  for (float y = search.fromEdge - edge; y <= edge - search.fromEdge - search.overhang; y += kStep) {
    const float low = y - search.half.y, high = y + search.half.y;
    const float air = std::max(search.keepLow - high, low - search.keepHigh);
    if (air < 0 || Shared(search.spareLow, search.spareHigh, low, high) > 0) continue;
    float hidden =
        kNearness * std::abs(y - (search.keepLow + search.keepHigh) / 2) + kCrowded * std::max(0.f, search.air - air);
    for (const auto& [box, counts, overhang] : all)
      hidden += counts * Shared(edge - box.high.y / pixels, edge - box.low.y / pixels, low, high + overhang) *
                Shared(box.low.x / pixels - side, box.high.x / pixels - side, -search.half.x, search.half.x);
    if (hidden < least) least = hidden, best = y;
  }
  return best;
}
