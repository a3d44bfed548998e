// The player's account: name, avatar, level, VIP, login days, and what may be done only so often a day.
#pragma once
#include "core/ids.h"
#include "core/ids/turrets.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "core/static_value.h"
#include "core/text_or_null.h"
#include "data/records/base_user_data.h"
#include "data/records/day_gifts.h"

// The turret and the heroes of the last real-time battle.
struct SaveTeamData {
  TurretID turretId = TurretID::BALISTA;
  IdMap<HeroID> heroes;  // by slot, 0 to 3
  FIELDS(turretId, heroes)
};

class UserProfileData : public BaseUserData {
public:
  // ---- name, avatar and frame
  void SetNewUserName();  // until the player chooses one
  void ChangeName(const std::string& newName);
  void RandomAvatar();
  void LoadNewUserInfo();  // for who begins
  void ChangeAvatar(int id);
  bool IsAcquiredFrame(int id) const;
  void UnlockFrame(int id);
  void ChangeFrame(int id);  // to one that the player has

  // ---- exp and VIP points
  int GetQuantityHave(ItemType type) const;
  void Receive(ItemType type, int quantity);
  int GetAccountLevel() const;
  float GetAccountLevelProgress() const;        // 0 to 1
  void ReceiveVipDailyGifts(bool showRewards);  // once a day
  void ClaimVipRewards(int vipId);
  bool HasVipRewards(int first, int last) const;  // to claim, for one of these levels

  // ---- premium membership
  bool IsPremiumMember() const { return GetPremiumTimeLeft() > TimeSpan(); }
  TimeSpan GetPremiumTimeLeft() const;
  void PurchasePremiumMember(int days);             // on top of what is left; once the server's time is known
  void ReceivePremiumDailyGifts(bool showRewards);  // once a day
  void NoteGifts(const DayGifts& gifts);            // that a new day has brought, here or on another phone
  bool HasGiftsOf(DateTime day, bool isOfMember) const;

  // ---- login calendars: 30 days that count when they are claimed, and 8 days from the first login
  void ClaimLoginReward();
  bool Is8DayLoginAvailable() const;
  bool IsNotify8DayLoginFree() const;
  void Claim8DayLoginFree(int dayIndex);
  void Claim8DayLoginPaid();

  // ---- what is counted each day
  void WatchAdsSpin();
  void WatchAdsOpenChestFreeGems();
  void ExchangeGold(int index);  // 0 is paid with an ad
  void WatchAdWinCampaign();
  void SkipAdCampaign();
  bool IsBestAdDue() const;  // until the first is watched, and once many have been skipped
  void TrackWatchAds();      // after every rewarded ad
  bool IsAvailableShowRate() const;
  void ShowPopupRate();
  void OpenStoreRate();

  // ---- tutorials and gift codes
  bool IsCompletedTutorial(TutorialType type) const;
  void SetCompleteTutorial(TutorialType type);
  bool HasTutorialGiven(TutorialType type) const;  // what it needs
  void NoteTutorialGift(TutorialType type);
  bool IsCompletedAllTutorials() const;  // not used yet, as the next
  void CompleteAllTutorials();
  void OpenTutorialChest();
  bool IsUsedGiftcode(const std::string& code) const;
  void UseGiftcode(const std::string& code);

  // ---- the last real-time team, without what the player doesn't own
  SaveTeamData GetLastPlayedTeam() const;
  void SaveLastPlayedTeam(const SaveTeamData& team);

  // ---- the copy on the server
  void SaveTimeBackUpToServer();
  void SaveDataToServer();  // today's is done
  std::string GetNoteBackup() const;
  bool NoteWon();  // false: that was known
  bool NotePaid();
  void NumberNextCopy();

  void InitData() override { LoadNewUserInfo(); }
  void ValidateData() override;
  void RefreshNewDay() override;

  TextOrNull userName;  // none until the first visit to the home screen
  bool isChangedName = false;
  ProtectedInt exp;
  int avatarId = 0;  // a hero's
  int frameId = 0;
  std::vector<int> acquiredFrames;
  DateTime lastDayLogin = StaticValue::defaultDate;    // the last new day that was begun
  DateTime dayLoginBefore = StaticValue::defaultDate;  // by which older versions compare saves
  DateTime firstTimeLogin = StaticValue::defaultDate;
  DateTime lastTimeBankUpToServer = StaticValue::defaultDate;
  bool savedDataToday = false;  // on the server
  DateTime timeDeactiveLogin8Day = StaticValue::defaultDate;
  std::vector<int> claimed8DayLoginFree;  // days from 0 to 7
  ProtectedInt countClaimed8DayPaid;
  ProtectedInt loginRewardIndex;            // the day of the 30-day calendar
  ProtectedInt loginRewardMonthIndex = -1;  // completed calendars; -1: not known yet
  bool isClaimedLoginRewardToday = false;
  SaveTeamData lastPlayedTeam;
  int countWatchAdsSpin = 0, countWatchAdsOpenChestFreeGems = 0, countWatchAdsOpenNormalChest = 0;  // today
  int countWatchAdsExchangeGold = 0, countExchangeGold2 = 0, countExchangeGold3 = 0;                // today
  bool isReceivePremiumGiftToday = false;
  DateTime timeExpiredPremium = StaticValue::defaultDate;
  ProtectedInt vipPoints;
  bool isReceiveVipGiftToday = false;
  std::vector<int> claimedVipRewards;  // by VIP level
  int celebratedVipLevel = -1;         // -1: not known yet
  bool isRated = false, isShowedRateToday = false;
  int countShowRate = 0;
  bool isOpenedTutorialChest = false;
  std::vector<SavedId> completedTutorials, givenTutorials;
  bool isWatchedAdsCampaign = false;  // once, after a won battle
  int countSkipAdsCampaign = 0;       // won battles since
  ProtectedInt totalAdsWatched;
  bool isTrackedDay3 = false, isTrackedDay7 = false;
  std::vector<std::string> usedGiftcodes;
  int countUncopied = 0;  // gains since the last copy on the server that nobody would give him again
  // Each copy on the server has a number of its own, by which phones of one player find out about each other.
  std::int64_t copyNumber = 0;          // of the last one that is known to have been there
  std::vector<std::int64_t> grownFrom;  // of all that this save has grown from, arrived or not; the newest last
  bool isAhead = true;                  // of the newest of these: something was won since
  std::int64_t paidSince = 0;           // the one that has all but what he has paid for since; 0: he has won more
  // The number of the next one, stored together with what it is for: a browser may be killed when that copy is on the
  // server, but not yet noted on its disk. Until something is won in the next run, all of this save is in that copy.
  std::int64_t nextCopy = 0;
  bool isNextOfRun = false;        // not stored
  std::vector<DayGifts> dayGifts;  // the newest last; all until the first day count as had
  FIELDS(userName, isChangedName, exp, avatarId, frameId, acquiredFrames, lastDayLogin, firstTimeLogin,
         lastTimeBankUpToServer, savedDataToday, timeDeactiveLogin8Day, claimed8DayLoginFree, countClaimed8DayPaid,
         loginRewardIndex, loginRewardMonthIndex, isClaimedLoginRewardToday, lastPlayedTeam, countWatchAdsSpin,
         countWatchAdsOpenChestFreeGems, countWatchAdsOpenNormalChest, countWatchAdsExchangeGold, countExchangeGold2,
         countExchangeGold3, isReceivePremiumGiftToday, timeExpiredPremium, vipPoints, isReceiveVipGiftToday,
         claimedVipRewards, isRated, isShowedRateToday, countShowRate, isOpenedTutorialChest, completedTutorials,
         isWatchedAdsCampaign, countSkipAdsCampaign, totalAdsWatched, isTrackedDay3, isTrackedDay7, usedGiftcodes,
         countUncopied, celebratedVipLevel, copyNumber, AS(grownFrom, "copiesOnTheirWay"), isAhead, paidSince, nextCopy,
         dayLoginBefore, givenTutorials, dayGifts)

private:
  template <class Value>
  void Correct(Value& value, const std::type_identity_t<Value>& to) {
    value = to;
    isDataChanged = true;
  }
  void ValidateTime();
  void ReceiveAccountExp(int quantity);
  void ReceiveVipPoints(int value);
  void ReceiveGiftsOfDay();
  void BringGifts(const std::vector<struct RewardData>& rewards, bool isOfMember, bool showRewards);
  void TrackLogin();
};
