// A scene of turn-based battles has one of these: it begins the battle of the mode that is to be played.
//   GameControllerTB::Instance()->mode
#pragma once
#include "core/ids/game_mode.h"
#include "core/singleton.h"

class BaseModeTB;

class GameControllerTB : public Singleton<GameControllerTB> {
public:
  Ref<BaseModeTB> mode;  // of this battle

  FIELDS(modes)
  void OnStart() override;

private:
  OrderedMap<GameMode, std::string> modes;  // their models
};
