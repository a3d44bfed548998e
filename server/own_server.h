// Where requests to DBService::kOwnServer go: they are answered inside the program, or by a server that several players
// share. All others go out to the network.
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

class SharedServerTransport : public HttpTransport {
public:
  explicit SharedServerTransport(const std::string& address);
  void Send(HttpId id, const HttpRequest& request) override;
  void Abandon(HttpId id) override { network->Abandon(id); }
  void Step() override { network->Step(); }

private:
  const std::string address;  // "http://127.0.0.1:8087"
  std::unique_ptr<HttpTransport> network;
};
