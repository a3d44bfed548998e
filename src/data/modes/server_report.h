// A result that the game server counts, as the request that tells it: see DBService::KeepReport.
#pragma once
#include <string>

#include "engine/base/type_rules.h"
#include "engine/objects/ref.h"

struct ServerReport {
  std::int64_t id = 0;   // with the path it names the result
  std::string playerId;  // whose it is; none: he was not logged in
  std::string method, path;
  Dictionary<std::string> headers;
  std::string body;
  FIELDS(id, playerId, method, path, headers, body)

  bool isOnItsWay = false;
  // Until this one has gone it may still put another in its place, and nobody sends it. No save knows of that.
  Ref<Mortal> heldBy;
  bool IsSame(const ServerReport& other) const { return id == other.id && path == other.path; }
};
