#include "startup/net/db_utility.h"

#include "core/debug_custom.h"
#include "startup/net/db_service.h"

namespace {
// A server that never answers must not keep the game from asking again.
const HttpRequest kAskSoonAgain{.timeout = 10};
}  // namespace

void DBUtility::GetTime(AnswerCallback done) { dataBaseService.Send(kAskSoonAgain, "/time", std::move(done)); }

void DBUtility::GetRemote(AnswerCallback done) {
  dataBaseService.Send(kAskSoonAgain, "/static/remote_config.txt", std::move(done));
}

void DBUtility::InputGiftcode(const std::string& code, DataCallback<std::optional<GiftcodeData>> done) {
  Get(PathWith("/v2/giftcode/{0}", code), [tell = AnswerCallback(std::move(done))](const ServerAnswer& answer) {
    DebugCustom::Log("Giftcode=" + (answer.IsSuccess() ? answer.body : ""));
    tell(answer);
  });
}

void DBUtility::UseGiftcodeDone(const std::string& code) { Report(WithForm({{"code", code}}), "/v2/giftcode/used"); }
