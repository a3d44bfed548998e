// A chest that opens with the stars of a campaign map. A tap on one that is still closed tells what is in it.
//   { "name": "chest", "use": "cells/star_chest" }
#pragma once
#include "engine/engine.h"

struct RewardData;

ENUM(ChestState, LOCKED, OPENED, READY)

class ChestStarCampaign : public Component {
public:
  void Load(int starsNeeded, const RewardData& reward, ChestState state, Action open);

  FIELDS(chest, glow, txStar, notify, objClaimed)
  void OnCreate() override;

private:
  Ref<Group> chest;
  Ref<Object> glow, notify, objClaimed;
  Ref<Text> txStar;
  Action tapped;
};
