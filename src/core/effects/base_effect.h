// An effect of a battle. It hides when its particles have gone or its time is over; one that loops stays until someone
// hides it.
#pragma once
#include "engine/objects/object.h"

class BaseEffect : public Component {
public:
  float lifeTime = 0;  // seconds; 0: as long as its particles
  FIELDS(lifeTime)

  void End();  // one that loops: nothing new comes, and it hides when the last of it has gone
  void Follow(Object& unit, Vec2 away = {});  // in world units; as large as the unit, it hides with it

  void OnCreate() override;
  void OnEnable() override;
  void OnLateFrame() override;
  void OnDisable() override { isFollowing = false; }

private:
  bool isFollowing = false;
  Ref<Object> followed;
  Vec2 away;
};
