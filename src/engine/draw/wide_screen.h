// A scene whose screens have room in less height uses more of a wide display: on a tablet, or on a small phone between
// the bars of its browser, all of it is larger. Without this a scene takes no more than a usual phone shows, so that a
// lane is as long everywhere.
//   { "name": "shape", "WideScreen": {} }      first in its scene: it places what follows
#pragma once
#include "engine/objects/object.h"

class WideScreen : public Component {
public:
  static constexpr float kUsual = 9 / 16.f, kWide = .68f;  // the widest shapes, width to height
  static float Widest() { return isUsed ? kWide : kUsual; }
  void OnEnable() override { Use(true); }
  void OnDisable() override { Use(false); }

private:
  static inline bool isUsed = false;
  static void Use(bool use);
};
