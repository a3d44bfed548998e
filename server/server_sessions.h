// Who is logged in. Only in memory: nothing secret is ever stored, and a game logs in again by itself.
#pragma once
#include <vector>

#include "engine/base/date_time.h"

class ServerSessions {
public:
  struct Session {
    std::string playerId, token, refreshToken;
    DateTime end;  // of the token
  };
  const Session& Begin(const std::string& playerId, DateTime now);
  const Session* Refresh(const std::string& refreshToken, DateTime now);       // null when nobody has that one
  std::string PlayerOf(const std::string& authorization, DateTime now) const;  // "Bearer ..."; "" when it is too old

  TimeSpan tokenLife = TimeSpan::OfHours(1);

private:
  std::vector<Session> sessions;
};
