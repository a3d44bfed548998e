// Over an enemy: its health, as long as it has been hit lately, and what acts on its stats.
#pragma once
#include "battle_realtime/combat/base_unit.h"
#include "engine/ui/bar.h"
#include "engine/ui/image.h"

class StatusBar : public Component {
public:
  void Reset();     // full, and hidden until the first hit
  void Deactive();  // its enemy has died
  void UpdateHealthBar(float percent);
  void ShowRank(bool isCaptain);               // his stays in sight, with his sign
  void StayOnceHit() { staysInSight = true; }  // a boss's: before that he may not be there to be seen
  void SetNarrow(bool isNarrow);               // before the wall, where bars and icons of a crowd would become one
  void ActiveEffect(EffectBarType type, bool isActive);  // shows the latest one; any that ends clears it

  void OnEnable() override { timerHide = 0; }
  void OnFrame() override;

  FIELDS(healthBar, mainProgress, visualProgress, captain, effect)

private:
  Ref<Object> healthBar;
  Ref<Image> mainProgress;  // the HP there are
  Ref<Bar> visualProgress;  // ... and those just lost, which follow slowly
  Ref<Object> captain;      // his sign
  Ref<Image> effect;
  RoutineId slide = 0;
  bool staysInSight = false;
  float timerHide = 0;  // seconds since the health came into sight

  Routine Slide(float percent);
};
