#include "server_sessions.h"

#include <algorithm>
#include <random>

namespace {
std::string NewToken() {
  std::random_device random;
  std::string token;
  for (int i = 0; i < 4; ++i) token += std::to_string(random()) + "-";
  return token;
}
}  // namespace

const ServerSessions::Session& ServerSessions::Begin(const std::string& playerId, DateTime now) {
  return sessions.emplace_back(playerId, NewToken(), NewToken(), now + tokenLife);
}

const ServerSessions::Session* ServerSessions::Refresh(const std::string& refreshToken, DateTime now) {
  for (Session& session : sessions) {
    if (session.refreshToken != refreshToken) continue;
    session.token = NewToken();
    session.end = now + tokenLife;
    return &session;
  }
  return nullptr;
}

std::string ServerSessions::PlayerOf(const std::string& authorization, DateTime now) const {
  const auto found = std::find_if(sessions.begin(), sessions.end(), [&](const Session& session) {
    return authorization == "Bearer " + session.token && now < session.end;
  });
  return found == sessions.end() ? "" : found->playerId;
}
