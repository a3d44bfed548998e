// A team's factions as a ring of icons, cells/faction_button. A tap tells what the team gains by them in turn-based
// battles, and what others would.
#pragma once
#include "data/units/team_data.h"
#include "engine/ui/image.h"

class ButtonFactionBonus : public Component {
public:
  void Load(const TeamDataTB& team);

  FIELDS(factionIcons)
  void OnCreate() override;

private:
  std::vector<Ref<Image>> factionIcons;
  TeamDataTB teamData;
};
