// Who somebody in a team is, and what his first skill does.
#pragma once
#include "core/ids.h"
#include "core/ids/heroes.h"
#include "engine/objects/object.h"

struct BaseUnitData;
void TellOfFighter(const std::string& name, const BaseUnitData& data, int level);  // on the lane
void TellOfHeroTB(HeroID hero);                                                    // in battles turn by turn

// On a hero of the other side there. A tap tells of him:
//   { "use": "cells/menu_hero", "Button": {}, "TellsOfFighter": {} }
class TellsOfFighter : public Component {
public:
  HeroID hero = HeroID::NONE;
  void OnCreate() override;
};
