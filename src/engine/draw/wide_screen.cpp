#include "engine/draw/wide_screen.h"

#include <algorithm>

#include "engine/draw/screen_change.h"
#include "engine/draw/view.h"
#include "engine/objects/model.h"

COMPONENT(WideScreen)

void WideScreen::OnEnable() {
  widest = larger ? kWide : kUsual;
  shown = kLand;
  FollowScreenSize();
}

void WideScreen::OnDisable() {
  widest = shown = kUsual;
  FollowScreenSize();
}

float WideScreen::RoomForWindows() { return std::min(View::pixels.x, View::pixels.y * kWide) / View::across; }
