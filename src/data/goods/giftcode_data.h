// What a gift code gives, as the game server tells it.
#pragma once
#include "data/reward.h"
#include "engine/base/date_time.h"
#include "engine/base/json_part.h"

struct GiftcodeData {
  std::string code;
  int limitUses = 0, totalUses = 0;  // by all players together
  DateTime expiryDate;
  int levelRequire = 0, versionRequire = 0;  // of the account, of the game
  std::vector<RewardData> rewards;
  bool isUnblock = false;
  bool isUnlockInvestmentCampaign = false, isUnlockInvestmentLevel = false;
  bool isUnlockBattlePass = false, isUnlockBattlePassEvent = false;
  bool isUnlockBattlePassMaze = false, isUnlockBattlePassMazePremium = false;
  bool isUnlockSubscriptionBasic = false, isUnlockSubscriptionPremium = false;
  bool isRemoveAds = false, isEverPurchased = false;
  std::optional<JsonPart> newData;  // a whole save, which takes the place of the player's own
  FIELDS(code, limitUses, totalUses, expiryDate, levelRequire, versionRequire, rewards, isUnblock,
         isUnlockInvestmentCampaign, isUnlockInvestmentLevel, isUnlockBattlePass, isUnlockBattlePassEvent,
         isUnlockBattlePassMaze, isUnlockBattlePassMazePremium, isUnlockSubscriptionBasic, isUnlockSubscriptionPremium,
         isRemoveAds, isEverPurchased, newData)
};
