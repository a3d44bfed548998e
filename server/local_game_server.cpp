#include "local_game_server.h"

#include <algorithm>

#include "engine/base/device_clock.h"
#include "server_call.h"

namespace {
const std::vector<ServerRoute>& Routes() {
  static const std::vector<ServerRoute> routes = [] {
    std::vector<ServerRoute> all;
    for (const auto& some : {AccountRoutes(), RankingRoutes(), GuildRoutes(), OperatorRoutes()})
      all.insert(all.end(), some.begin(), some.end());
    return all;
  }();
  return routes;
}

bool Carries(const HttpRequest& request, const std::string& header) {
  const auto isIt = [&](const auto& one) { return one.first + ": " + one.second == header; };
  return std::any_of(request.headers.begin(), request.headers.end(), isIt);
}

HttpAnswer Refuse(int status, const std::string& why) {
  Dictionary<std::string> told;
  told["msg"] = why;
  return {.status = status, .body = ToText(told), .failure = HttpFailure::STATUS};
}
}  // namespace

LocalGameServer::LocalGameServer(std::filesystem::path file) : clock(DeviceNow), store(std::move(file)) {
  data = store.Load();
}

HttpAnswer LocalGameServer::Answer(const HttpRequest& request) {
  try {
    HttpAnswer answer{.status = 200, .body = Route(request)};
    store.Save(data);  // also after a GET: the first look at an arena fills it
    return answer;
  } catch (const ServerRefusal& refusal) {
    return Refuse(refusal.status, refusal.what());
  } catch (const std::exception& error) {  // a body that makes no sense
    return Refuse(400, error.what());
  }
}

std::string LocalGameServer::Route(const HttpRequest& request) {
  if (data.guilds.empty()) data.guilds = MakeGuilds(clock());
  if (data.giftcodes.empty()) data.giftcodes = MakeGiftcodes(clock());
  ServerCall call(request, data, sessions, clock());
  for (const ServerRoute& route : Routes()) {
    if (!call.Fits(route)) continue;
    const bool isForPlayers = route.must == CallerMust::LOG_IN || route.must == CallerMust::JUST_LOG_IN;
    if (route.must == CallerMust::OPERATE && !Carries(request, operatorHeader)) break;
    if (isForPlayers && !call.player) throw ServerRefusal("log in first", 403);
    if (route.must == CallerMust::LOG_IN && call.player->isBlocked) throw ServerRefusal("blocked", 406);
    return route.answer(call);
  }
  throw ServerRefusal("no such request", 404);
}
