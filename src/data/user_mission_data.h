// How far the player is with today's missions, and the chests that their points have opened.
#pragma once
#include "core/ids/missions.h"
#include "core/saved_id.h"
#include "data/base_user_data.h"

struct UserMission {
  int GetProgress() const;
  bool IsReady() const;  // to be claimed
  const struct MissionData* GetStaticData() const;

  MissionDuration duration = MissionDuration::Daily;
  MissionType type = MissionType::BATTLE_CAMPAIGN;
  int progress = 0;  // as it was counted: battles are asked for elsewhere, see GetProgress
  bool isClaimed = false;
  FIELDS(duration, type, progress, isClaimed)
};

struct MissionProgressData {
  UserMission* GetData(MissionType type);
  int GetNumberReadyMission() const;
  int GetCompletedPoints() const;  // of claimed missions

  MissionDuration duration = MissionDuration::Daily;
  std::vector<UserMission> missions;  // in the order in which they are shown
  std::vector<SavedId> claimedChests;
  FIELDS(duration, missions, claimedChests)
};

class UserMissionData : public BaseUserData {
public:
  // False when there was nothing to claim: then nothing may be paid.
  bool Complete(MissionType type);
  bool ClaimChest(int chestIndex);
  bool IsClaimedChest(int chestIndex) const;
  bool IsReadyChest(int chestIndex) const;

  void SortByCompleted();  // what can be claimed first, what is claimed last
  void IncreaseProgress(MissionType type, int times);

  void InitData() override { GenerateNewMissions(); }
  void ValidateData() override;
  void RefreshNewDay() override { GenerateNewMissions(); }

  MissionProgressData daily;
  MissionProgressData weekly{MissionDuration::Weekly};  // there are none yet
  FIELDS(daily, weekly)

private:
  void GenerateNewMissions();
};
