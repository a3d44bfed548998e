// The social network that knows the player. The game uses FbController; the game server's login takes the token.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/base/date_time.h"
#include "startup/platform/service.h"

struct SocialToken {
  std::string text;  // secret: neither logged nor stored
  std::string userId;
  DateTime expires;
};

struct SocialUser {
  std::string id, name, email;
};

class SocialLogin {
public:
  enum class Result { LOGGED_IN, REFUSED, OTHER_USER };  // the device belongs to another user of the network

  virtual ~SocialLogin() = default;
  virtual void Begin(std::function<void()> done) { done(); }
  virtual bool HasBegun() const { return false; }

  virtual std::optional<SocialToken> Token() const { return {}; }  // none while nobody is logged in
  std::string GetTokenFb() const { return Token().value_or(SocialToken()).text; }

  virtual void LogIn(std::function<void(Result)> answer) { answer(Result::REFUSED); }
  virtual void LogOut() {}
  virtual void RenewToken(std::function<void(bool isRenewed)> answer) { answer(false); }
  virtual void GetUser(std::function<void(const std::optional<SocialUser>&)> answer) { answer({}); }
};
