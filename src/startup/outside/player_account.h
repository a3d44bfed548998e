// Who plays, as the game server knows him.
#pragma once
#include <string>

#include "core/services/service.h"

class PlayerAccount {
public:
  virtual ~PlayerAccount() = default;
  virtual std::string GetID() const;  // none while he is not logged in
  bool IsLoggedIn() const { return !GetID().empty(); }
};
