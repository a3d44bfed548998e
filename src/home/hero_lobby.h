// A hero as menus show him: in full figure, and alive.
//   { "name": "hero", "use": "cells/menu_hero", "HeroLobby": { "showsOff": true } }
//   hero->InitModel(HeroID::DALTON, {.outfit = 2});
#pragma once
#include "core/ids/heroes.h"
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
  void SetInfo(int level, Quality quality, float hpRemaining);  // shows the plate with them
  void SetHpShown(bool on) { hp->object.SetShown(on); }
  HeroID Id() const { return heroId; }

  FIELDS(showsOff, info, faction, level, hp, star)
  void OnCreate() override;
  void OnFrame() override;

private:
  bool showsOff = false;  // now and then he does what he is known for
  Ref<Object> info;
  Ref<Image> faction;
  Ref<Text> level;
  Ref<Bar> hp;
  std::vector<Ref<Image>> star;
  HeroID heroId = HeroID::NONE;
  double idleSince = 0;
  int nextAnimation = 0;

  void ResetAnimation();
  void NextAnimation();
};
