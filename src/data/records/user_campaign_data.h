// How far the player has come on the maps, the stars and chests won there, and the clock of the idle rewards.
#pragma once
#include "core/ids.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"
#include "data/reward.h"
#include "engine/base/date_time.h"

class UserCampaignData : public BaseUserData {
public:
  void Play() { ++dailyPlayed, isDataChanged = true; }  // a battle begins

  // After a victory, in this order. A stage that is replayed gives stars only.
  void SetStars(int stageId, int stars, bool isHardMode);  // never lowers them
  void SetDailyWinForEvents();
  void WinStage(bool isModeHard);

  void NextMap();                                // from the last stage of a map, once it is won
  void PassCampaignBoss(EnemyID id, int level);  // one was met

  int GetStageStars(int stageId, bool isHardMode) const;  // 0 to 3
  int GetMapStars(int mapIndex, bool isHardMode) const;
  int GetTotalCompletedStars() const;  // of normal mode

  // Each map has three chests. They are won with the first, second and third star of as many stages as the map has.
  bool IsClaimedChest(int mapIndex, int chestIndex, bool isHardMode) const;
  bool IsReadyChest(int mapIndex, int chestIndex, bool isHardMode) const;
  int GetNumberReadyChest(int mapIndex, bool isHardMode) const;
  bool HasReadyChest() const;                                      // on any map, in normal mode
  bool ClaimChest(int mapIndex, int chestIndex, bool isHardMode);  // false: it isn't ready, so nothing may be paid

  void ResetAfkTime();
  double GetAfkTimeInSeconds() const;  // idle time to be paid, 12 hours at most
  void FillAfkTime();                  // to those 12 hours
  void CheckAfkTime();                 // the server's time is known

  // What the idle time has earned: first looked at, then given, once. Looking changes nothing.
  static constexpr double kLeastAfkSeconds = 300;  // less is not worth a look
  const std::vector<RewardData>& LookAtIdleRewards();
  std::vector<RewardData> ClaimIdleRewards(int times);  // so many times the gold and badges; returns what came
  std::vector<RewardData> ClaimIdleRewards(int times,
                                           std::vector<RewardData> claimed);  // as they were looked at earlier
  static bool IsMultiplied(const RewardData& reward);

  void InitData() override;
  void ValidateData() override;
  void RefreshNewDay() override;

  int currentStageId = 101;           // the one to be won next
  bool isPassedCurrentStage = false;  // only the last of a map stays the current one when it is won
  int currentStageIdHard = 101;       // hard mode follows behind
  bool isPassedCurrentStageHard = false;
  int dailyWin = 0, dailyPlayed = 0;
  bool canReceiveAfkRewards = false;  // from the first victory on
  DateTime lastTimeGetAfkRewards;
  bool isAfkTimeOfDevice = false;  // that date is the device's: the server's time wasn't known
  int highestLevelCampaignBoss = 0;
  std::vector<SavedId> passedBosses;  // those that were met

  IdMap<int> completedStars, completedStarsHard;        // as old saves have them
  IdMap<int> incompletedStages, incompletedStagesHard;  // won stages with one or two stars; all others have three
  IdMap<std::vector<SavedId>> claimedChests, claimedChestsHard;  // by map index

  FIELDS(currentStageId, isPassedCurrentStage, currentStageIdHard, isPassedCurrentStageHard, dailyWin, dailyPlayed,
         canReceiveAfkRewards, lastTimeGetAfkRewards, highestLevelCampaignBoss, passedBosses, completedStars,
         completedStarsHard, incompletedStages, incompletedStagesHard, claimedChests, claimedChestsHard,
         isAfkTimeOfDevice)

private:
  friend struct TypeRules<UserCampaignData>;

  // A stage that only a newer version has, as it was stored, and the last one here, at which its player stands.
  struct NewerStage {
    int stageId = 0;
    bool isPassed = false;
    int heldAt = 0;
  };
  NewerStage newer, newerHard;

  struct {
    DateTime since;
    int minutes = 0;
    std::vector<RewardData> finds, rewards;
  } idle;  // what was looked at last; not saved
  void ValidateStage(int& stageId, bool& isPassed, NewerStage& newer);
  void ValidateHardMode();
  void KeepHardModeBehind();
  void WinNormalStage();
  void WinHardStage();
  void StartAfkTime();
};

template <>
struct TypeRules<UserCampaignData> {
  static void Read(const Json& from, UserCampaignData& to) { ReadObject(from, &to, VisitAll<UserCampaignData>); }
  static void Write(Json& to, UserCampaignData from);  // with the newer version's stages: it goes on from there
};
