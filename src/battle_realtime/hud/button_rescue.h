// Twice in a battle a video restores the castle. The button opens the offer, and rests for a while after each.
#pragma once
#include "engine/engine.h"

class ButtonRescue : public Component {
public:
  FIELDS(textRemaining, imgCooldown, cooldown)
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;

private:
  Ref<Text> textRemaining;
  Ref<Image> imgCooldown;
  float cooldown = 20;  // seconds
  int countRescued = 0;
  float cooldownLength = 1;
  double cooldownEnds = 0;

  void CheckAvailable();
  void StartCooldown(float seconds);
};
