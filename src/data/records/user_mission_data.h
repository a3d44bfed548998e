// How far the player is with the missions of this day and this week, and the chests that their points have opened.
#pragma once
#include "core/ids/missions.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"

class UserMission {
public:
  int GetProgress() const;
  bool IsReady() const;  // to be claimed
  bool Complete();       // claims it; false: it isn't ready, so nothing may be paid
  void IncreaseProgress(int times);
  const struct MissionData* GetStaticData() const;
  MissionType Type() const { return MissionType(type); }

  MissionDuration duration = MissionDuration::Daily;
  int type = -1;     // a save may name one that this version doesn't know
  int progress = 0;  // as it was counted; GetProgress asks other records about battles
  bool isClaimed = false;
  FIELDS(duration, type, progress, isClaimed)
};

struct MissionProgressData {
  UserMission* GetData(MissionType type);
  const struct StaticMissionData& Table() const;
  void GenerateNewMissions();
  void ValidateData();
  void SortByCompleted();  // what can be claimed first, what is claimed last
  int GetNumberReadyMission() const;
  bool IsAnythingReady() const;  // a mission or a chest

  // Chests open with the points of claimed missions.
  int GetCompletedPoints() const;
  bool IsClaimedReward(int chestIndex) const;
  bool IsReadyReward(int chestIndex) const;
  bool ClaimReward(int chestIndex);  // false: it isn't ready, so nothing may be paid

  MissionDuration duration = MissionDuration::Daily;
  std::vector<UserMission> missions;  // in the order in which they are shown
  std::vector<SavedId> claimedChests;
  FIELDS(duration, missions, claimedChests)
};

class UserMissionData : public BaseUserData {
public:
  void ValidateData() override;
  void RefreshNewDay() override { daily.GenerateNewMissions(); }
  void RefreshNewWeek() override { weekly.GenerateNewMissions(); }
  void Count(MissionType type, int times);  // something that missions ask for was done; less than 0: taken back

  MissionProgressData daily;
  MissionProgressData weekly{MissionDuration::Weekly};
  FIELDS(daily, weekly)
};
