// The game server in small. It speaks the whole protocol without a socket, and has other players, guilds and gift codes
// from the start. It stands in for the real one: inside the game for who plays alone, over a socket for several
// (server/main.cpp), in playthroughs and in tests.
//   LocalGameServer server;
//   server.Answer({.address = "own://server/time"}).body
#pragma once
#include <functional>

#include "engine/platform/http.h"
#include "server_database.h"

class ServerCall;

class LocalGameServer {
public:
  explicit LocalGameServer(std::filesystem::path file = {});  // where it keeps its data; without one it forgets them
  HttpAnswer Answer(const HttpRequest& request);              // what is answered with 200 is kept; all else, not at all
  std::vector<HttpAnswer> Answer(const std::vector<const HttpRequest*>& requests);  // in one step, which costs less
  static HttpAnswer Refusal(int status, const std::string& why);

  ServerDatabase& Database();  // opens it; what is left of a damaged file is taken over, and the file put aside

  std::function<DateTime()> clock;  // the device's, if nobody sets another
  std::string operatorHeader;       // "name: secret" of who may create gift codes and block players; none: nobody

private:
  void Open();
  void Rescue();
  HttpAnswer AnswerOrFail(const HttpRequest& request);
  std::string Route(ServerCall& call) const;
  bool IsOperator(const ServerCall& call) const;

  std::filesystem::path file;
  std::unique_ptr<ServerDatabase> database;
  bool hasMetDamage = false;
};
