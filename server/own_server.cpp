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
