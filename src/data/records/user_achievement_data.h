// The milestones of achievements that the player has claimed. How far he is with them stands in the other records.
#pragma once
#include "core/ids/missions.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"

class UserAchievement {
public:
  std::int64_t GetProgress() const;
  std::int64_t GetCurTarget() const;  // of the next milestone, or of the last one
  std::string GetDescription() const;
  const struct AchievementMilestone& GetCurMilestone() const;
  bool IsCompleted() const;  // every milestone is claimed
  bool IsReady() const;      // the next one can be claimed
  bool Claim();              // false: it isn't ready, so nothing may be paid
  const struct AchievementData* GetStaticData() const;

  MissionType type{-1};  // a save may name one that this version doesn't know
  int claimedTimes = 0;
  FIELDS(type, claimedTimes)
};

class UserAchievementData : public BaseUserData {
public:
  void InitData() override { AddMissing(); }
  void ValidateData() override;
  void AddAchievement(const UserAchievement& data);
  bool IsAnythingReady() const;

  IdMap<UserAchievement> inventory;  // by MissionType
  bool isDataNull = false;           // always
  FIELDS(inventory, isDataNull)

private:
  void AddMissing();
};
