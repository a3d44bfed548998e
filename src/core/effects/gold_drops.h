// Coins that beaten foes leave on the ground, below the feet of the living. Every few seconds they fly to the battle's
// gold counter, which grows by what each of them carries (EventID::CollectGold): one after another, or several at once
// where many lie.
#pragma once
#include "engine/objects/model.h"
#include "engine/ui/image.h"

class GoldDrop : public Component {
public:
  float value = 0;
  bool IsFlying() const { return isFlying; }
  void FlyTo(Vec2 goal);

  FIELDS(shadow, coin)
  void OnEnable() override;

private:
  Ref<Object> shadow;
  Ref<Image> coin;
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
