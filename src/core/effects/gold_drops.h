// Coins that beaten foes leave on the ground. Every few seconds they fly, one after another, to the battle's gold
// counter, which grows by what each of them carries (EventID::CollectGold).
#pragma once
#include "engine/objects/model.h"

class GoldDrop : public Component {
public:
  float value = 0;
  bool IsFlying() const { return isFlying; }
  void FlyTo(Vec2 goal);

  FIELDS(shadow)
  void OnEnable() override;

private:
  Ref<Object> shadow;
  bool isFlying = false;
};

class GoldDropGroup : public Component {
public:
  Ref<Object> goal;  // the counter's icon. Without one they fly to the upper left corner, where counters are

  void Drop(Vec2 world, float value);
  void OnStart() override { Start(Sweep()); }

private:
  Routine Sweep();
  Vec2 GoalPlace() const;
};
