// How a hero is greeted who joins the player, wherever he comes from: content/cells/new_hero.json.
#pragma once
#include "data/reward.h"
#include "engine/engine.h"

class NewHero : public Component {
public:
  void Load(const RewardData& hero);

  FIELDS(look, txName)
  void OnCreate() override;

private:
  Ref<Puppet> look;
  Ref<Text> txName;
  std::string about;
};
