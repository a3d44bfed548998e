#include "startup/net/db_user.h"

#include "core/debug_custom.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"

namespace {
constexpr float kLongestCopy = 120;  // seconds; on a line that died unnoticed the next one would wait for ever
}  // namespace

void DBUser::SaveUserData(const std::string& wholeSave, DoneCallback done, Action refused) {
  HttpRequest request = WithJson("POST", wholeSave);
  request.timeout = kLongestCopy;
  request.isAwaitedAtEnd = true;  // he may go on with another phone
  const std::int64_t number = ServerCopy::NumberOf(wholeSave);
  dataBaseService.Send(request, "/users", [done, refused, number](const ServerAnswer& answer) {
    constexpr int kProxy = 502;  // what comes from there says nothing about the server's file
    if (answer.code >= 400 && answer.code < kProxy && refused) refused();
    const Ref<DBService> server = DBService::Instance();
    done(server && server->IsReceipt(answer, number));
  });
}

void DBUser::GetUserData(std::function<void(bool, const std::string&)> done) {
  DebugCustom::Log("[GetUserData]");
  dataBaseService.Send({.timeout = kLongestCopy, .isAwaitedAtEnd = true}, "/users",
                       [done = std::move(done)](const ServerAnswer& answer) {
                         done(answer.IsSuccess(), answer.IsSuccess() ? answer.body : "");
                       });
}

void DBUser::SearchUserByName(const std::string& name, AnswerCallback done) {
  Get(PathWith("/users?name={0}", name), std::move(done));
}

void DBUser::DeleteAccount(DoneCallback done) { Post("/users/delete", std::move(done)); }

void DBUser::CheckBlock(Action callbackBlocked, Action callbackSuccess) {
  const std::function<void(const ServerAnswer&)> answered = BehindWait([=](const ServerAnswer& answer) {
    if (answer.IsSuccess()) return callbackSuccess();
    const bool isBlocked = answer.status == WebStatus::USER_BLOCKED;
    UIManager::Instance()->ShowToastMessageError(isBlocked ? MessageErrorType::SUSPENDED_ACCOUNT_AND_BLOCK_DEVICE
                                                           : MessageErrorType::DEFAULT);
    if (isBlocked && callbackBlocked) callbackBlocked();
  });
  Get("/users/block", answered);
}
