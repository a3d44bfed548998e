// A reel of the slot machine: three icons show, and the middle one is on the payline. cells/slot_reel.
#pragma once
#include <array>

#include "engine/engine.h"

struct SlotIconLook {
  std::string color;           // of its tile
  std::string sprite, puppet;  // one of them
  FIELDS(color, sprite, puppet)
};

class SlotMachineItem : public Component {
public:
  void SetIcon(const SlotIconLook& icon);
  FIELDS(tile, imgIcon, look)

private:
  Ref<Image> tile, imgIcon;
  Ref<Puppet> look;
};

class SlotMachineColumn : public Component {
public:
  using Stop = std::array<int, 3>;  // from the top
  Signal<> spinDone;

  void Rest(const std::vector<SlotIconLook>& allIcons, const Stop& ids);
  void StartRun(const Stop& ids, float speed);  // random icons pass until these come

  float pitch = 0;  // from one icon to the next
  FIELDS(pitch, AS(items, "item"))

private:
  std::vector<Ref<SlotMachineItem>> items;  // one more than show at rest
  std::vector<SlotIconLook> icons;
  std::vector<int> strip;  // from the top: where it stops, what passes, where it started

  Routine Run(float speed);
  void ShowFrom(float place);  // on the strip
};
