// The game server in small. It speaks the whole protocol without a socket, and has other players, guilds and gift codes
// from the start. It stands in for the real one: inside the game for who plays alone, over a socket for several
// (server/main.cpp), in playthroughs and in tests.
//   LocalGameServer server;
//   server.Answer({.address = "own://server/time"}).body
#pragma once
#include <functional>

#include "engine/platform/http.h"
#include "server_data.h"
#include "server_sessions.h"
#include "server_store.h"

class LocalGameServer {
public:
  explicit LocalGameServer(std::filesystem::path file = {});  // where it keeps its data; without one it forgets them
  HttpAnswer Answer(const HttpRequest& request);

  std::function<DateTime()> clock;  // the device's, if nobody sets another
  std::string operatorHeader;       // "name: secret" of who may create gift codes and block players; none: nobody
  ServerData data;
  ServerSessions sessions;

private:
  std::string Route(const HttpRequest& request);
  ServerStore store;
};
