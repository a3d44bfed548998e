// Something to switch on and off, alone or as one of several of which only one is on: tabs, filters, settings. What
// shows only while it is on lies in a child named "on", the opposite in one named "off"; both may be missing.
#pragma once
#include "engine/ui/button.h"

class Toggle : public Button {
public:
  Signal<bool> changed;   // told when it really changes, by a finger or by code
  Signal<> touchedAgain;  // it is on already, and stays so
  FIELDS_OF(Button, AS(isOn, "on"))

  bool IsOn() const { return isOn; }
  void Set(bool on);  // in a group it switches the others off

  Toggle() { sound = ""; }  // most screens choose one by what was switched
  void OnCreate() override { ShowState(); }
  void OnTap(const Finger&) override;

private:
  bool isOn = false;
  void ShowState();
};

// On an object around its toggles. A finger can't switch off the one that is on; code can.
class ToggleGroup : public Component {
public:
  bool canBeNone = false;
  FIELDS(canBeNone)
  std::vector<Toggle*> Toggles() const;
};
