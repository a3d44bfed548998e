// On a hero of the other side: a tap tells who he is and what his ultimate does in a battle turn by turn.
//   { "use": "cells/menu_hero", "Button": {}, "TellsOfFighter": {} }
#pragma once
#include "core/ids.h"
#include "core/ids/heroes.h"
#include "engine/objects/object.h"

class TellsOfFighter : public Component {
public:
  HeroID hero = HeroID::NONE;
  void OnCreate() override;
};
