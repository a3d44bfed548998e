// Above a unit in a turn-based battle: its faction and level, HP, energy, and what acts on it.
#pragma once
#include "data/stats.h"
#include "engine/ui/bar.h"
#include "engine/ui/cells.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class BaseUnitTB;

struct StatusIcon {  // over a unit: what acts on it, and how often
  const char* glyph;
  bool isGood;
  int stacks = 1;
  bool operator==(const StatusIcon&) const = default;
};
const char* StatusGlyph(StatsModifierType changed, bool isBuff);  // "" for a stat that has none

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
  std::vector<StatusIcon> icons;  // as shown
};
