// Requests to DBService::kOwnServer are answered inside the program, all others go out to the network.
#pragma once
#include "local_game_server.h"

class OwnServerTransport : public HttpTransport {
public:
  explicit OwnServerTransport(std::filesystem::path file);
  void Send(HttpId id, const HttpRequest& request) override;
  void Abandon(HttpId id) override { network->Abandon(id); }
  void Step() override { network->Step(); }

private:
  LocalGameServer server;
  std::unique_ptr<HttpTransport> network;
};
