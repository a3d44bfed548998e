#include "engine/draw/wide_screen.h"

#include "engine/draw/screen_change.h"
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
