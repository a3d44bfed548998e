// A scene whose land goes on to both sides of a wide display, as a tablet or a small phone between the bars of its
// browser. Without this it takes no more than a usual phone shows.
//   { "name": "shape", "WideScreen": { "larger": true } }      first in its scene: it places what follows
#pragma once
#include "engine/objects/object.h"

class WideScreen : public Component {
public:
  static constexpr float kUsual = 9 / 16.f, kWide = .68f, kLand = .76f;  // the widest shapes, width to height

  bool larger = false;  // all of it, as it has room in less height. A lane is as long everywhere
  FIELDS(larger)

  static float Widest() { return widest; }
  static float Shown() { return shown; }
  static float RoomForWindows();  // how much larger they may be than on a usual phone
  void OnEnable() override;
  void OnDisable() override;

private:
  static inline float widest = kUsual, shown = kUsual;
};
