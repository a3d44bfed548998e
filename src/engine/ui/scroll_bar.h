// Tells how much there is to scroll, and where one is. Stands beside its Scroll, as its sibling, with an Image for the
// way; a child named "thumb" moves along it. Shows only when there is more than the window holds.
#pragma once
#include "engine/draw/frames.h"

class Scroll;

class ScrollBar : public Component {
public:
  void OnCreate() override;
  void OnLateFrame() override;

private:
  Ref<Scroll> scroll;
  Ref<Group> group;
};
