#include "own_server.h"

#include "engine/base/device_clock.h"
#include "startup/net/db_service.h"

// The game asks for the date once, and counts on. So does its server: if the player sets his phone's clock meanwhile,
// both must still agree on the season.
OwnServerTransport::OwnServerTransport(std::filesystem::path file)
    : server(std::move(file)), network(MakeNetworkTransport()) {
  server.clock = [start = DeviceNow() - DeviceUptime()] { return start + DeviceUptime(); };
}

void OwnServerTransport::Send(HttpId id, const HttpRequest& request) {
  if (request.address.starts_with(DBService::kOwnServer))
    AnswerHttp(id, server.Answer(request));
  else
    network->Send(id, request);
}

void SharedServerTransport::Send(HttpId id, const HttpRequest& request) {
  const std::string_view own = DBService::kOwnServer;
  HttpRequest sent = request;
  if (sent.address.starts_with(own)) sent.address.replace(0, own.size(), address);
  network->Send(id, sent);
}
