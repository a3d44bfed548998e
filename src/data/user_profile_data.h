// The player's account: name, avatar, level, login days, and what may be done only so often a day.
#pragma once
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/protected_number.h"
#include "data/base_user_data.h"
#include "engine/base/date_time.h"

// The turret and the heroes of a real-time battle.
struct SaveTeamData {
  int turretId = 3;
  Dictionary<int> heroes;  // hero by slot, "z0" to "z3"
  FIELDS(turretId, heroes)
};

class UserProfileData : public BaseUserData {
public:
  std::string userName;  // none until the first visit to the home screen
  bool isChangedName = false;
  ProtectedInt exp;
  int avatarId = 0;  // a hero's
  int frameId = 0;
  std::vector<int> acquiredFrames;
  DateTime lastDayLogin;  // the last new day that was begun
  DateTime firstTimeLogin;
  DateTime lastTimeBankUpToServer;
  bool savedDataToday = false;  // on the server
  DateTime timeDeactiveLogin8Day;
  std::vector<int> claimed8DayLoginFree;
  ProtectedInt countClaimed8DayPaid;
  ProtectedInt loginRewardIndex;            // the day of the 30-day calendar
  ProtectedInt loginRewardMonthIndex = -1;  // completed calendars; -1 is not known yet
  bool isClaimedLoginRewardToday = false;
  SaveTeamData lastPlayedTeam;
  int countWatchAdsSpin = 0, countWatchAdsOpenChestFreeGems = 0, countWatchAdsOpenNormalChest = 0;  // today
  int countWatchAdsExchangeGold = 0, countExchangeGold2 = 0, countExchangeGold3 = 0;                // today
  bool isReceivePremiumGiftToday = false;
  DateTime timeExpiredPremium;
  ProtectedInt vipPoints;
  bool isReceiveVipGiftToday = false;
  std::vector<int> claimedVipRewards;  // by VIP level
  bool isRated = false, isShowedRateToday = false;
  int countShowRate = 0;
  bool isOpenedTutorialChest = false;
  std::vector<std::string> completedTutorials;  // "z1"
  bool isWatchedAdsCampaign = false;
  int countSkipAdsCampaign = 0;
  ProtectedInt totalAdsWatched;
  bool isTrackedDay3 = false, isTrackedDay7 = false;
  std::vector<std::string> usedGiftcodes;
  FIELDS(userName, isChangedName, exp, avatarId, frameId, acquiredFrames, lastDayLogin, firstTimeLogin,
         lastTimeBankUpToServer, savedDataToday, timeDeactiveLogin8Day, claimed8DayLoginFree, countClaimed8DayPaid,
         loginRewardIndex, loginRewardMonthIndex, isClaimedLoginRewardToday, lastPlayedTeam, countWatchAdsSpin,
         countWatchAdsOpenChestFreeGems, countWatchAdsOpenNormalChest, countWatchAdsExchangeGold, countExchangeGold2,
         countExchangeGold3, isReceivePremiumGiftToday, timeExpiredPremium, vipPoints, isReceiveVipGiftToday,
         claimedVipRewards, isRated, isShowedRateToday, countShowRate, isOpenedTutorialChest, completedTutorials,
         isWatchedAdsCampaign, countSkipAdsCampaign, totalAdsWatched, isTrackedDay3, isTrackedDay7, usedGiftcodes)
};
