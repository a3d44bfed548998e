// Above a unit in a turn-based battle: its faction and level, HP, energy, and what acts on it.
#pragma once
#include "core/ids/damage.h"
#include "engine/ui/bar.h"
#include "engine/ui/cells.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class BaseUnitTB;

struct IconStatusTB {  // over a unit: what acts on it, and how often
  IconStatusTypeTB type;
  int stacks = 1;
  bool operator==(const IconStatusTB&) const = default;
};

class StatusBarTB : public Component {
public:
  void Init(const BaseUnitTB& unit);
  void Load(const BaseUnitTB& unit);

  FIELDS(hp, mp, highlightFullEnergy, faction, level, effects)

private:
  Ref<Bar> hp, mp;
  Ref<Object> highlightFullEnergy;
  Ref<Image> faction;
  Ref<Text> level;
  Ref<Cells> effects;
  std::vector<IconStatusTB> icons;  // as shown
};
