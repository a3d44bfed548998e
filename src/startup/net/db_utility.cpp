#include "startup/net/db_utility.h"

void DBUtility::GetTime(DataCallback<DateTime> done) {
  Get("/time", [done = std::move(done)](const ServerAnswer& answer) {
    const std::optional<DateTime> time = answer.IsSuccess() ? ParseDateTime(answer.body) : std::nullopt;
    done(time.has_value(), time.value_or(DateTime()));
  });
}

void DBUtility::GetRemote(std::function<void(bool, const std::string&)> done) {
  Get("/static/remote_config.txt", [done = std::move(done)](const ServerAnswer& answer) {
    done(answer.IsSuccess(), answer.IsSuccess() ? answer.body : "");
  });
}

void DBUtility::InputGiftcode(const std::string& code, DataCallback<std::optional<GiftcodeData>> done) {
  Get(PathWith("/v2/giftcode/{0}", code), std::move(done));
}

void DBUtility::UseGiftcodeDone(const std::string& code) { PostForm("/v2/giftcode/used", {{"code", code}}, {}); }
