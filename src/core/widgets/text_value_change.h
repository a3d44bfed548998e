// A number that counts to its new value, also while the game is paused. Stands beside its Text.
//   gold->UpdateNumber(user.gold, 1.5f);
#pragma once
#include "engine/objects/object.h"

class TextValueChange : public Component {
public:
  std::string strSub;  // after the number
  std::string form;    // of the number: as it is, "n0" 12,345, "short" 1.23M
  FIELDS(strSub, form)

  void SetNumber(double num);                                  // at once
  bool UpdateNumber(double num, float time, float delay = 0);  // seconds; false: it is there or on its way
  void SetPause(bool isPaused) { pause = isPaused; }
  void SetStringSub(const std::string& sub);  // not used yet

  void OnFrame() override;
  void OnDisable() override;  // shows where it was going to

private:
  double number = 0, targetNumber = 0, perNumber = 0;  // shown, wanted, and the change in a second
  float delay = 0;
  bool pause = false;
  void Show();
};
