// Everything that shows, in drawing order. Fingers go through it backwards.
#pragma once
#include <functional>
#include <span>

#include "engine/draw/visual.h"

struct PixelBox {
  Vec2 low, high;  // pixels, y down
  PixelBox Cut(const PixelBox& other) const;
  bool Holds(Vec2 pixel) const { return pixel.x >= low.x && pixel.x < high.x && pixel.y >= low.y && pixel.y < high.y; }
};

struct DrawItem {
  Visual* visual;
  Place place;
  int layer, order, window;
  bool catchesTaps;
  bool mayCatch;  // no frame around it lets fingers through

  bool IsSeen() const { return place.tint.a > 0; }
};

class DrawList {
public:
  void Collect();                     // anew from all shown objects
  void Collect(const Object& whole);  // only what is on this one, which stands in no other
  const std::vector<DrawItem>& Items() const { return items; }
  std::span<const DrawItem> Seen() const;      // without what lies behind a ground that fills the screen
  std::span<const DrawItem> SeenSoon() const;  // ... but with what a cover hides, and as if all grounds were painted
  const PixelBox* WindowOf(const DrawItem& item) const;  // null when nothing cuts it off
  bool IsBeyond(const DrawItem& item) const;             // its window, as what somebody may scroll to

  // The topmost visual under a pixel that catches taps; null when there is none.
  const DrawItem* Topmost(Vec2 pixel) const;

private:
  std::vector<DrawItem> items;
  std::vector<PixelBox> windows;
  void Collect(const Object& object, const DrawState& ofParent);
  void AddVisuals(const Object& object, const DrawState& state);
};

// A window of these canvas units around a place. For frames, while a list is collected.
int AddWindow(const DrawState& state, Vec2 size);
