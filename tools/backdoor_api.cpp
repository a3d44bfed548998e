#include "backdoor_api.h"

#include "data/user_data.h"
#include "engine/base/format.h"
#include "engine/base/json_text.h"
#include "engine/base/log.h"

namespace {
void SendAsOperator(const BackdoorAPI& api, HttpRequest request, BackdoorAPI::Done done) {
  request.headers.emplace_back(api.headerKey, api.headerValue);
  SendHttp(request, [isPost = request.method == "POST", done = std::move(done)](const HttpAnswer& answer) {
    const bool isSuccess = answer.failure == HttpFailure::NONE;
    if (isPost) Log(Format("responseCode: {0}", answer.status));
    if (isSuccess)
      Log(isPost ? "Form upload data string complete!" : answer.body);
    else
      Log(answer.status ? Format("refused with {0}: {1}", answer.status, answer.body) : "no answer");
    done(isSuccess, isSuccess ? answer.body : "");
  });
}
}  // namespace

GiftcodeData BackdoorAPI::GetGiftcodeData() const {
  GiftcodeData gift{.code = code,
                    .limitUses = limitUses,
                    .expiryDate = DateTime::FromUnixMilliseconds(expiryDate),
                    .levelRequire = levelRequire,
                    .versionRequire = versionRequire,
                    .rewards = rewards,
                    .isUnblock = isUnblock,
                    .isUnlockInvestmentCampaign = isUnlockInvestmentCampaign,
                    .isUnlockInvestmentLevel = isUnlockInvestmentLevel,
                    .isUnlockBattlePass = isUnlockBattlePass,
                    .isUnlockBattlePassEvent = isUnlockBattlePassEvent,
                    .isUnlockBattlePassMaze = isUnlockBattlePassMaze,
                    .isUnlockBattlePassMazePremium = isUnlockBattlePassMazePremium,
                    .isUnlockSubscriptionBasic = isUnlockSubscriptionBasic,
                    .isUnlockSubscriptionPremium = isUnlockSubscriptionPremium,
                    .isRemoveAds = isRemoveAds,
                    .isEverPurchased = isEverPurchased};
  for (char& sign : gift.code)
    if (sign >= 'A' && sign <= 'Z') sign += 'a' - 'A';
  if (UserData::IsSave(jsonNewData))
    gift.newData = JsonPart{jsonNewData};
  else if (!jsonNewData.empty())
    LogError("jsonNewData is no save: the gift code brings none");
  return gift;
}

void BackdoorAPI::SendPost(const std::string& url, const std::string& json, Done done) const {
  Log("url=" + url);
  Log("data=" + json);
  const HttpFields headers{{"Content-Type", "application/json"}, {"Accept", "application/json"}};
  SendAsOperator(*this, {.method = "POST", .address = url, .headers = headers, .body = json}, std::move(done));
}

void BackdoorAPI::SendPost(const std::string& url, const HttpFields& form, Done done) const {
  Dictionary<std::string> fields;
  for (const auto& [name, value] : form) fields[name] = value;
  Log("url=" + url);
  Log("data=" + ToText(fields));
  HttpRequest request{.method = "POST", .address = url};
  request.SetForm(form);
  SendAsOperator(*this, std::move(request), std::move(done));
}

void BackdoorAPI::SendGet(const std::string& url, Done done) const {
  Log("url=" + url);
  SendAsOperator(*this, {.address = url}, std::move(done));
}
