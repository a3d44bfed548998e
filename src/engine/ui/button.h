// Something to tap. It gives way under the finger, clicks, and looks pale when it is off.
#pragma once
#include <string>

#include "engine/ui/touchable.h"

class Button : public Touchable {
public:
  Signal<> clicked;
  Signal<> refused;                 // a tap while it is off
  Action whenHeld;                  // a finger stays on it; lifted then, it clicks nothing. None: it's a slow tap
  std::string sound = "sfx_click";  // empty: none
  std::string pressed;              // the recipe of its picture under a finger, with the colours that it has
  FIELDS(sound, pressed, interactable)

  void SetInteractable(bool on) { interactable = on; }  // off: it catches taps and only tells `refused`
  bool Interactable() const override { return interactable; }

  void OnDisable() override;
  void OnPress(const Finger&) override;
  void OnRelease(const Finger&) override;
  void OnTap(const Finger&) override;
  void Change(DrawState& state) const override;

private:
  bool interactable = true;
  bool isPressed = false;
  float squash = 0;  // 0 to 1
  int presses = 0;   // a later one ends an earlier
  void ShowPressed(bool on);
};
