// One request, as the code that answers it sees it. An answer is a text; what must not be is refused by a throw.
//   {"GET", "/arenas/point/{}/{}/{}", [](ServerCall& call) { return PointsOf(call.Part(2)); }}
#pragma once
#include <stdexcept>

#include "engine/platform/http.h"
#include "server_data.h"
#include "server_sessions.h"

struct ServerRefusal : std::runtime_error {  // its text is for the game: "guild's name exists"
  explicit ServerRefusal(const std::string& message, int status = 400) : runtime_error(message), status(status) {}
  int status;
};

struct ServerRoute;

class ServerCall {
public:
  ServerCall(const HttpRequest& request, ServerData& data, ServerSessions& sessions, DateTime now);
  bool Fits(const ServerRoute& route);  // then Part knows what stands in the path

  ServerData& data;
  ServerSessions& sessions;
  const DateTime now;
  ServerAccount* player = nullptr;  // who asks, by his token
  std::string server;               // its address, as the player reaches it
  const std::string& body;

  const std::string& Part(std::size_t index) const { return parts.at(index); }
  std::string Query(std::string_view name) const;  // "" when it is missing, as below
  std::string Form(std::string_view name) const;
  int Number(std::string_view name) const;  // of the form; refuses what is none
  template <class T>
  T Body() const {
    return FromText<T>(body, "request");
  }

private:
  std::string method;
  std::vector<std::string> path, parts;
  std::string query;
};

enum class CallerMust {
  LOG_IN,       // and not be blocked
  JUST_LOG_IN,  // blocked players too get their save and their gifts
  OPERATE,      // know the operators' header
  NOTHING
};

struct ServerRoute {
  const char *method, *path;  // {} stands for any part
  std::string (*answer)(ServerCall& call);
  CallerMust must = CallerMust::LOG_IN;
};

std::vector<ServerRoute> AccountRoutes();
std::vector<ServerRoute> RankingRoutes();
std::vector<ServerRoute> GuildRoutes();
std::vector<ServerRoute> OperatorRoutes();
