// The social network that knows the player. The game uses FbController; the game server's login takes the token.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/services/service.h"
#include "engine/base/date_time.h"
#include "engine/platform/http.h"
#include "startup/net/server_answer.h"

struct SocialToken {
  std::string text;  // secret: neither logged nor stored
  std::string userId;
  DateTime expires;
  std::vector<std::string> permissions;
};

struct SharedLink {
  std::string address, name, caption, description, picture;  // all but the address may be empty
};

class SocialLogin {
public:
  enum class Result { LOGGED_IN, REFUSED, OTHER_USER };  // the device belongs to another user of the network

  virtual ~SocialLogin() = default;
  virtual void Begin(std::function<void()> done) { done(); }
  virtual bool HasBegun() const { return false; }

  virtual std::optional<SocialToken> Token() const { return {}; }  // none while nobody is logged in
  std::string GetTokenFb() const { return Token().value_or(SocialToken()).text; }

  // Without a shared game server his account is of this device only, and saves nothing from its loss.
  virtual bool IsKnownEverywhere() const { return true; }

  // Where a code opens his account (account_code.h): the one that he must keep, none while nobody is logged in.
  virtual std::string Code() const { return ""; }
  virtual void ComeBackWith(const std::string& /*code*/) {}  // instead of a new one, at the next login

  virtual void LogIn(const std::string& /*permission*/, std::function<void(Result)> answer) { answer(Result::REFUSED); }
  virtual void LogOut() {}  // also refuses a login that has not answered yet
  virtual void RenewToken(std::function<void(bool isRenewed)> answer) { answer(false); }

  // The address is a path such as "/me?fields=name,id"; the network adds who asks.
  virtual void Graph(const HttpRequest& /*request*/, AnswerCallback answer) { answer({}); }
  virtual void Share(const SharedLink& /*link*/, DoneCallback answer) { answer(false); }
  virtual void Invite(const std::string& /*message*/, const std::vector<std::string>& /*userIds*/,
                      const std::string& /*data*/, std::function<void(int countInvited)> answer) {
    answer(0);
  }
};
