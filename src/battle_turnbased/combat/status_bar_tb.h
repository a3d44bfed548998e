// Above a unit in a turn-based battle: its faction and level, HP, energy, and what acts on it.
#pragma once
#include "battle_turnbased/combat/base_unit_tb.h"
#include "engine/ui/bar.h"
#include "engine/ui/cells.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class StatusBarTB : public Component {
public:
  void Init(const BaseUnitTB& unit);
  void Load(const BaseUnitTB& unit);
  static std::string Describe(const BaseUnitTB& unit);  // its name, what the bar shows, and what each icon means

  FIELDS(hp, mp, highlightFullEnergy, faction, level, effects)

private:
  Ref<Bar> hp, mp;
  Ref<Object> highlightFullEnergy;
  Ref<Image> faction;
  Ref<Text> level;
  Ref<Cells> effects;
  std::vector<IconStatusTB> icons;  // as shown
  std::size_t roomForIcons = 8;     // two rows over the bar

  void PutIconsBeside(bool isLeft);
};
