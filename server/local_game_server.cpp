#include "local_game_server.h"

#include <algorithm>
#include <fstream>

#include "engine/base/device_clock.h"
#include "engine/base/log.h"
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

LocalGameServer::LocalGameServer(std::filesystem::path file) : clock(DeviceNow), file(std::move(file)) {
  if (this->file.empty() || !std::filesystem::exists(this->file)) return;
  std::ifstream stream(this->file);
  const std::string text{std::istreambuf_iterator<char>(stream), {}};
  const auto read = [&] { data = FromText<ServerData>(text, this->file.string(), Reading::SAVE); };
  if (!Guarded("data of the local server", read))
    std::filesystem::copy_file(this->file, this->file.string() + ".damaged",
                               std::filesystem::copy_options::overwrite_existing);
}

void LocalGameServer::Save() const {
  if (file.empty()) return;
  const std::filesystem::path fresh = file.string() + ".new";  // a crash while writing leaves the old file whole
  std::ofstream stream(fresh, std::ios::trunc);
  stream << ToText(data);
  stream.close();
  if (stream)
    std::filesystem::rename(fresh, file);
  else
    LogError("The local server can't write " + fresh.string());
}

HttpAnswer LocalGameServer::Answer(const HttpRequest& request) {
  try {
    HttpAnswer answer{.status = 200, .body = Route(request)};
    if (request.method != "GET") Save();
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
