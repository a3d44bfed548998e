#include "engine/draw/wide_screen.h"

#include "engine/draw/screen_change.h"
#include "engine/objects/model.h"

COMPONENT(WideScreen)

void WideScreen::Use(bool use) {
  isUsed = use;
  FollowScreenSize();
}
