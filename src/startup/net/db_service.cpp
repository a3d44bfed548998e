#include "startup/net/db_service.h"

#include "core/debug_custom.h"
#include "engine/objects/model.h"
#include "engine/platform/http.h"

COMPONENT(DBService)

namespace {
constexpr int kNobodys = -1;         // requests before a login: for the time, for the configuration
constexpr float kLongestLogin = 60;  // seconds; on a line that died unnoticed no answer comes

WebStatus StatusOf(const HttpAnswer& answer) {
  if (answer.status == 406) return WebStatus::USER_BLOCKED;
  // A page of a hotel's network or a proxy: the server has said nothing.
  const std::size_t start = answer.body.find_first_not_of(" \r\n\t");
  const bool isPage = start != answer.body.npos && answer.body[start] == '<';
  const bool isSuccess = answer.status == 200 && answer.failure == HttpFailure::NONE && !isPage;
  return isSuccess ? WebStatus::SUCCESS : WebStatus::ERROR;
}

void SendTo(const std::string& address, HttpRequest request, HttpCallback done) {
  request.address = address;
  request.headers.emplace_back("x-api-ver", "1.0");
  SendHttp(request, std::move(done));
}
}  // namespace

void DBService::OnNewDay() {
  for (DBDefault* group : std::initializer_list<DBDefault*>{&dbArena, &dbGuild, &dbUser, &dbUtility, &dbWorldBoss})
    group->OnNewDay();
}

void DBService::Send(const HttpRequest& request, const std::string& path, AnswerCallback done) {
  Exchange(request, path, std::move(done), true);
}

void DBService::Poll(const std::string& path, AnswerCallback done) {
  Exchange({.timeout = 10}, path, std::move(done), false);
}

void DBService::Exchange(HttpRequest request, const std::string& path, AnswerCallback done, bool isLogged) {
  if (isLogged) DebugCustom::Log("url=" + doMain + path);
  request.headers.emplace_back("Authorization", "Bearer " + token);
  const int logOuts = token.empty() ? kNobodys : countLogOut;
  SendTo(doMain + path, std::move(request), [=, self = Ref(this), sent = token](const HttpAnswer& answer) {
    if (isLogged) DebugCustom::LogFormat("code={0}, data={1}", answer.status, answer.body);
    // What was asked for one player must not reach the next one's records.
    if (logOuts != kNobodys && (!self || self->countLogOut != logOuts)) return done({});
    if (answer.status == 403 && self && self->token == sent) self->AuthenError();  // else it has been renewed since
    done({.status = StatusOf(answer), .body = answer.body, .code = answer.status});
  });
}

void DBService::SendLogin(const std::string& path, const HttpFields& form, AnswerCallback done) {
  HttpRequest request{.method = "POST", .timeout = kLongestLogin};
  request.SetForm(form);
  DebugCustom::Log("url=" + doMain + path);
  SendTo(doMain + path, std::move(request), [done = std::move(done)](const HttpAnswer& answer) {
    DebugCustom::LogFormat("code={0}", answer.status);
    done({.status = StatusOf(answer), .body = answer.body, .isSecret = true, .code = answer.status});
  });
}
