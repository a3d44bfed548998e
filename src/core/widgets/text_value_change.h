// A number that counts to its new value, also while the game is paused. Stands beside its Text.
//   gold->UpdateNumber(user.gold, 1.5f);
#pragma once
#include "engine/objects/object.h"

class TextValueChange : public Component {
public:
  std::string suffix;    // after the number
  bool isShort = false;  // 1.23M
  FIELDS(suffix, AS(isShort, "short"))

  void SetNumber(double value);                                  // at once
  void UpdateNumber(double value, float time, float delay = 0);  // seconds
  void OnDisable() override;                                     // shows where it was going to

private:
  double number = 0, target = 0;
  int counts = 0;  // a later count ends an earlier one
  void Show(double value);
};
