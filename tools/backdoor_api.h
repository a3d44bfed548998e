// What the game's operators ask of the game server. It is no part of the game; tools/operator.cpp drives it.
#pragma once
#include "data/goods/giftcode_data.h"
#include "engine/platform/http.h"

struct BackdoorAPI {
  static constexpr const char *GIFTCODE = "/backdoor/v2giftcode/", *REMOTE_CONFIG = "/backdoor/remoteconfig",
                              *SEARCH_USER_BY_NAME = "/backdoor/users/search?q={0}", *USER_INFO = "/backdoor/users",
                              *UNBLOCK_USER = "/backdoor/users/unblock", *BLOCK_USER = "/backdoor/users/block",
                              *DELETE_FACEBOOK_DATA = "/backdoor/users/delete";

  std::string headerKey, headerValue;  // by which the server knows operators: in no file and no log
  bool isTest = false;
  std::string doMain, doMainTest;
  std::string fileRemoteConfig;

  // ---- the gift code to create
  std::string code;
  int limitUses = 0;
  std::int64_t expiryDate = 0;  // Unix milliseconds
  int levelRequire = 0, versionRequire = 0;
  std::vector<RewardData> rewards;
  std::string jsonNewData;  // a whole save
  bool isUnblock = false, isUnlockInvestmentCampaign = false, isUnlockInvestmentLevel = false;
  bool isUnlockBattlePass = false, isUnlockBattlePassEvent = false;
  bool isUnlockBattlePassMaze = false, isUnlockBattlePassMazePremium = false;
  bool isUnlockSubscriptionBasic = false, isUnlockSubscriptionPremium = false;
  bool isRemoveAds = false, isEverPurchased = false;

  FIELDS(isTest, doMain, doMainTest, fileRemoteConfig, code, limitUses, expiryDate, levelRequire, versionRequire,
         rewards, jsonNewData, isUnblock, isUnlockInvestmentCampaign, isUnlockInvestmentLevel, isUnlockBattlePass,
         isUnlockBattlePassEvent, isUnlockBattlePassMaze, isUnlockBattlePassMazePremium, isUnlockSubscriptionBasic,
         isUnlockSubscriptionPremium, isRemoveAds, isEverPurchased)

  const std::string& DoMain() const { return isTest ? doMainTest : doMain; }
  GiftcodeData GetGiftcodeData() const;

  // What is sent and answered goes to the log.
  using Done = std::function<void(bool isSuccess, const std::string& body)>;
  void SendPost(const std::string& url, const std::string& json, Done done) const;
  void SendPost(const std::string& url, const HttpFields& form, Done done) const;
  void SendGet(const std::string& url, Done done) const;
};
