// A chest that opens, once, with the stars of a campaign map.
//   { "name": "chest", "use": "cells/star_chest" }
#pragma once
#include "engine/engine.h"

ENUM(ChestState, LOCKED, OPENED, READY)

class ChestStarCampaign : public Component {
public:
  void Load(int starsNeeded, ChestState state, Action open);

  FIELDS(chest, glow, txStar, notify, objClaimed)
  void OnCreate() override;

private:
  Ref<Group> chest;
  Ref<Object> glow, notify, objClaimed;
  Ref<Text> txStar;
  Action tapped;
};
