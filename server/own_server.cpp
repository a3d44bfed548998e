#include "own_server.h"

#include "core/master_info.h"
#include "engine/base/device_clock.h"
#include "startup/net/db_service.h"

// The game asks for the date once, and counts on. So does its server: if the player sets his phone's clock meanwhile,
// both must still agree on the season. Only a phone that has lost its date is looked at again.
OwnServerTransport::OwnServerTransport(std::filesystem::path file)
    : server(std::move(file)), network(MakeNetworkTransport()) {
  server.clock = [start = DeviceNow() - DeviceUptime()]() mutable {
    if (!MasterInfo::IsDate(start + DeviceUptime())) start = DeviceNow() - DeviceUptime();
    return start + DeviceUptime();
  };
}

void OwnServerTransport::Send(HttpId id, const HttpRequest& request) {
  if (!request.address.starts_with(DBService::kOwnServer)) return network->Send(id, request);
  const bool hasDate = MasterInfo::IsDate(server.clock());  // without one it would announce the events of another year
  AnswerHttp(id, hasDate ? server.Answer(request) : HttpAnswer{.failure = HttpFailure::CONNECTION});
}

// With or without a slash at its end, as people copy it.
SharedServerTransport::SharedServerTransport(const std::string& address)
    : address(address.substr(0, address.find_last_not_of('/') + 1)), network(MakeNetworkTransport()) {}

void SharedServerTransport::Send(HttpId id, const HttpRequest& request) {
  const std::string_view own = DBService::kOwnServer;
  HttpRequest sent = request;
  if (sent.address.starts_with(own)) sent.address.replace(0, own.size(), address);
  network->Send(id, sent);
}
