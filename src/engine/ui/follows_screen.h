// What places or sizes itself by the screen's shape, which may change at any moment.
#pragma once
#include "engine/objects/component.h"

class FollowsScreen : public Component {
public:
  virtual void Follow() = 0;
  void OnEnable() override { Follow(); }
  void OnFrame() override { Follow(); }
};
