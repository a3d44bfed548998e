// Tabs that show heroes of one faction, or all: cells/faction_filter.
//   filter->clicked.Connect(*this, [this](FactionType) { Refresh(); });      hero.faction == filter->Current()
#pragma once
#include "core/ids/units.h"
#include "engine/ui/toggle.h"

class FactionFilter : public Component {
public:
  Signal<FactionType> clicked;
  FactionType Current() const { return current; }  // NONE: all
  bool Fits(FactionType faction) const { return current == FactionType::NONE || current == faction; }

  void OnCreate() override;
  void OnEnable() override;  // begins with all, without telling

private:
  FactionType current = FactionType::NONE;
};
