// The player's login at the social network, by which the game server knows him.
#pragma once
#include <functional>
#include <string>

#include "startup/platform/service.h"

class SocialLogin {
public:
  virtual ~SocialLogin() = default;
  virtual std::string GetTokenFb() const { return ""; }                    // secret; none while nobody is logged in
  virtual std::string UserId() const { return ""; }                        // of who is logged in
  virtual void RenewToken(std::function<void()> answered) { answered(); }  // told whether it worked or not
};
