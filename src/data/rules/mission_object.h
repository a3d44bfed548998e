// Counts what the player does for one of today's missions. The event bus is emptied with each scene, so its owner lets
// it register again after every load.
#pragma once
#include "core/ids/missions.h"
#include "engine/objects/object.h"

class MissionObject : public Component {
public:
  void Init(MissionType type) { mission = type; }
  void RegisterListeners();

private:
  MissionType mission = MissionType::BATTLE_CAMPAIGN;
};
