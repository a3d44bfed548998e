#include "local_game_server.h"

#include "accounts.h"
#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "server_call.h"
#include "server_clock.h"

namespace {
bool IsSameSecret(const std::string& given, const std::string& secret) {  // its time tells nothing of where they differ
  bool differs = given.size() != secret.size();
  for (std::size_t i = 0; i < given.size(); ++i) differs |= given[i] != secret[i % secret.size()];
  return !differs;
}
}  // namespace

LocalGameServer::LocalGameServer(std::filesystem::path file) : clock(DeviceNow), file(std::move(file)) {}

HttpAnswer LocalGameServer::Refusal(int status, const std::string& why) {
  Dictionary<std::string> told;
  told["msg"] = why;
  return {.status = status, .body = ToText(told), .failure = HttpFailure::STATUS};
}

ServerDatabase& LocalGameServer::Database() {
  if (database) return *database;
  try {
    Open();
  } catch (const SqlError& error) {
    if (!error.IsDamage()) throw;  // a file that is only out of reach may be whole
    LogError("data of the local server: " + std::string(error.what()));
    Rescue();
    Open();
  }
  return *database;
}

void LocalGameServer::Rescue() {
  const std::string rescued = file.string() + ".rescued";
  std::filesystem::remove(rescued);
  Guarded("what is left of the local server's data", [&] { ServerDatabase(rescued).TakeOver(file); });
  for (const std::string part : {"-wal", "-shm", ""})  // a left-over -wal would be played into the new file
    if (std::filesystem::exists(file.string() + part))
      std::filesystem::rename(file.string() + part, file.string() + ".damaged" + part);
  std::filesystem::rename(rescued, file);
}

void LocalGameServer::Open() {
  std::error_code ignored;  // what can't be made can't be opened either, and that is told
  std::filesystem::create_directories(file.parent_path(), ignored);
  auto opened = std::make_unique<ServerDatabase>(file);
  opened->Together([&] { LockOldIds(*opened); });  // also what was rescued may have some
  if (hasMetDamage) opened->CheckIndexes();
  hasMetDamage = false;
  database = std::move(opened);
}

HttpAnswer LocalGameServer::AnswerOrFail(const HttpRequest& request) {
  try {
    Require(request.address.size() <= kMostAddressBytes, "the address is too long", 414);
    ServerCall call(request, Database(), clock());
    HttpAnswer answer{.status = 200};
    call.db.Together([&] {
      FollowClock(call.db, call.now);
      answer.body = Route(call);
    });
    return answer;
  } catch (const ServerRefusal& refusal) {
    return Refusal(refusal.status, refusal.what());
  }
}

std::vector<HttpAnswer> LocalGameServer::Answer(const std::vector<const HttpRequest*>& requests) {
  std::vector<HttpAnswer> answers;
  try {
    Database().Together([&] {
      for (const HttpRequest* request : requests) answers.push_back(AnswerOrFail(*request));
    });
  } catch (const std::exception&) {  // nothing of them is stored: each by itself finds out whose fault it was
    answers.clear();
    for (const HttpRequest* request : requests) answers.push_back(Answer(*request));
  }
  return answers;
}

HttpAnswer LocalGameServer::Answer(const HttpRequest& request) {
  try {
    return AnswerOrFail(request);
  } catch (const std::exception& error) {
    LogError("The local server can't answer " + AddressForLog(request.address) + ": " + error.what());
    if (const auto* sql = dynamic_cast<const SqlError*>(&error); sql && sql->IsDamage())
      database.reset(), hasMetDamage = true;  // the next request opens it anew, and finds what is left
    return Refusal(500, "try again later");
  }
}

std::string LocalGameServer::Route(ServerCall& call) const {
  for (const ServerRoute& route : ServerRoutes::All()) {
    if (!call.Fits(route)) continue;
    if (route.must == CallerMust::OPERATE && !IsOperator(call)) break;
    call.player = PlayerOfToken(call.db, call.Header("Authorization"));
    if (route.must == CallerMust::LOG_IN || route.must == CallerMust::JUST_LOG_IN)
      Require(!call.player.empty(), "log in first", 403);
    if (route.must == CallerMust::LOG_IN) Require(!IsBlocked(call.db, call.player), "blocked", 406);
    Require(call.request.body.size() <= route.mostBytes, "the body is too long", 413);
    const std::string report = call.player.empty() ? "" : call.Header("x-report-id");
    RequireText("x-report-id", report, 20);
    if (!report.empty() && !call.IsFirst(Format("{0} {1}", route.path, report))) return report;
    std::string answer = report;  // nobody else would answer so
    if (const auto* tell = std::get_if<ServerRoute::Tell>(&route.answer))
      answer = (*tell)(call);
    else
      std::get<ServerRoute::Do>(route.answer)(call);
    return answer;
  }
  throw ServerRefusal("no such request", 404);
}

bool LocalGameServer::IsOperator(const ServerCall& call) const {
  const std::size_t end = operatorHeader.find(": ");
  if (end == operatorHeader.npos || end + 2 == operatorHeader.size()) return false;
  return IsSameSecret(call.Header(operatorHeader.substr(0, end)), operatorHeader.substr(end + 2));
}
