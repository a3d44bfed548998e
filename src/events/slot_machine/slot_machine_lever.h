// The slot machine's lever. It goes with the finger that pulls it down, and springs back by itself.
#pragma once
#include "engine/engine.h"

class SlotMachineLever : public Touchable {
public:
  Signal<> pulled;  // far enough, and let go
  void Swing();     // down and up again, from wherever it is

  void OnDisable() override;
  void OnFrame() override;
  bool TakesDrag(Vec2 direction) const override { return -direction.y > std::abs(direction.x); }
  void OnDragStart(const Finger&) override;
  void OnDrag(const Finger& finger) override;
  void OnDrop(const Finger&) override;
  void OnDragLost() override { isHeld = false; }

private:
  float down = 0;  // 0 to 1
  bool isHeld = false, isFalling = false;
  void Show(float newDown);
};
