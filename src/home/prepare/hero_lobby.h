// A hero as menus show him: in full figure, and alive.
//   { "name": "hero", "use": "cells/menu_hero" }        hero->InitModel(HeroID::DALTON, {.outfit = 2});
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "engine/engine.h"
#include "engine/ui/bar.h"

class HeroLobby : public Component {
public:
  struct Look {
    int outfit = 0;  // 0: the hero's own
    bool isFacingRight = true;
  };
  void InitModel(HeroID id, const Look& look);
  void SetInfo(int level, Quality quality, float hpRemaining);  // shows them above his head
  void SetHpShown(bool on) { hp->object.SetShown(on); }

  FIELDS(info, faction, txLevel, hp, star)

private:
  HeroID heroId{};
  Ref<Object> info;
  Ref<Image> faction;
  Ref<Text> txLevel;
  Ref<Bar> hp;
  std::vector<Ref<Image>> star;
};
