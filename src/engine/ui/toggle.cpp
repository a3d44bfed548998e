/*
 * Switches a toggle by finger or by code, and keeps its group to one that is on. A tap goes
 * through OnTap into Set, which gathers whatever has to flip, flips it and then tells the
 * listeners.
 */
#include "engine/ui/toggle.h"

#include "engine/draw/screen_change.h"
#include "engine/objects/model.h"

COMPONENT(Toggle)
COMPONENT(ToggleGroup)

std::vector<Toggle*> ToggleGroup::Toggles() const {
  std::vector<Toggle*> mine = object.FindBelow<Toggle>();
  // Toggles of a group nested in this one have that group as their nearest, and are left out.
  std::erase_if(mine, [this](const Toggle* toggle) { return toggle->object.FindAbove<ToggleGroup>() != this; });
  return mine;
}

// All of the group have their new state before anyone hears of it.
void Toggle::Set(bool on) {
  if (on == isOn) return;
  std::vector<Ref<Toggle>> changing;
  if (const ToggleGroup* group = on ? object.FindAbove<ToggleGroup>() : nullptr)
    for (Toggle* other : group->Toggles())
      if (other->isOn) changing.push_back(other);
  changing.push_back(this);
  for (const Ref<Toggle>& toggle : changing) {
    toggle->isOn = !toggle->isOn;
    toggle->ShowState();
  }
  // A listener may destroy a toggle that is still to be told, hence the Ref and the check.
  for (const Ref<Toggle>& toggle : changing)
    if (toggle) toggle->changed(toggle->isOn);
}

void Toggle::ShowState() {
  if (Object* part = object.FindPart("on")) part->SetShown(isOn);
  if (Object* part = object.FindPart("off")) part->SetShown(!isOn);
}

void Toggle::OnTap(const Finger& finger) {
  if (!Interactable()) return;
  const ToggleGroup* group = object.FindAbove<ToggleGroup>();
  if (isOn && group && !group->canBeNone) return touchedAgain();
  // Before Set, while the old tab still shows.
  if (group) FadeFromHere(&group->object);  // to what another tab shows
  Set(!isOn);
  Button::OnTap(finger);
}
