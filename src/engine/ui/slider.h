// A value to choose with a finger: the volume, an amount to buy. Its own picture is the way; a child named "thumb"
// moves along it, an Image named "fill" is filled up to there.
#pragma once
#include "engine/ui/touchable.h"

class Slider : public Touchable {
public:
  Signal<float> changed;  // told when the value really changes, by a finger or by code
  float least = 0, most = 1;
  float step = 0;  // 0: any value between
  FIELDS(least, most, step, value)

  float Value() const { return value; }
  void Set(float newValue);
  void SetRange(float newLeast, float newMost);  // the value stays as near as it can

  void OnCreate() override;
  void OnTap(const Finger& finger) override { Follow(finger); }
  bool TakesDrag(Vec2 direction) const override { return std::abs(direction.x) > std::abs(direction.y); }
  void OnDrag(const Finger& finger) override { Follow(finger); }

private:
  float value = 0;
  float Allowed(float wanted) const;
  void Follow(const Finger& finger);
  void ShowValue();
  float Width() const;
};
