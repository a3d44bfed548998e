#include "core/widgets/faction_filter.h"

#include "engine/objects/model.h"

COMPONENT(FactionFilter)

void FactionFilter::OnCreate() {
  const std::vector<Toggle*> tabs = object.Get<ToggleGroup>().Toggles();  // in the order of the factions
  for (std::size_t i = 0; i < tabs.size(); ++i)
    tabs[i]->clicked.Connect(*this, [this, faction = FactionType(i)] {
      current = faction;
      clicked(faction);
    });
}

void FactionFilter::OnEnable() {
  current = FactionType::NONE;
  object.Get<ToggleGroup>().Toggles().at(0)->Set(true);
}
