// A card whose neighbours two buttons beside it bring, btPrev and btNext. It goes with a finger, which brings them too.
//   { "name": "card", "Swipe": {}, "Image": { "sprite": "ui/row" } }
#pragma once
#include "engine/ui/touchable.h"

class Swipe : public Touchable {
public:
  void OnDisable() override;
  void OnFrame() override;
  void Change(DrawState& state) const override;
  bool TakesDrag(Vec2 direction) const override { return std::abs(direction.x) > std::abs(direction.y); }
  void OnDragStart(const Finger&) override { isDragged = true; }
  void OnDrag(const Finger& finger) override { aside += finger.moved.x; }
  void OnDrop(const Finger& finger) override;
  void OnDragLost() override { isDragged = false; }

private:
  float aside = 0;  // canvas units to the right
  bool isDragged = false;
};
