// Where a copy of the player's save is kept. Each request is answered once, also when it fails.
#pragma once
#include <functional>
#include <string>

#include "startup/platform/service.h"

class SaveServer {
public:
  virtual ~SaveServer() = default;
  virtual bool IsLoggedIn() const { return false; }  // the player is known, and the game server has let him in
  virtual void SaveUserData(const std::string& /*wholeSave*/, std::function<void(bool isSaved)> answer) {
    answer(false);
  }
};
