#include "own_server.h"

#include "startup/net/db_service.h"

void OwnServerTransport::Send(HttpId id, const HttpRequest& request) {
  if (request.address.starts_with(DBService::kOwnServer))
    AnswerHttp(id, server.Answer(request));
  else
    network->Send(id, request);
}
