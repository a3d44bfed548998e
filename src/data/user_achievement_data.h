// The milestones of achievements that the player has claimed. How far he is stands in the other records.
#pragma once
#include "core/ids/missions.h"
#include "core/saved_id.h"
#include "data/base_user_data.h"

struct UserAchievement {
  long GetProgress() const;
  long GetCurTarget() const;  // of the next milestone, or of the last one
  std::string GetDescription() const;
  bool IsCompleted() const;  // every milestone is claimed
  bool IsReady() const;      // the next one can be claimed
  const struct AchievementData* GetStaticData() const;

  MissionType type = MissionType::ACCOUNT_LEVEL;
  int claimedTimes = 0;
  FIELDS(type, claimedTimes)
};

class UserAchievementData : public BaseUserData {
public:
  // The milestone that is claimed, whose rewards the player gets now; none when none is ready.
  const struct AchievementMilestone* Claim(MissionType type);

  void InitData() override { AddMissing(); }
  void ValidateData() override;

  IdMap<UserAchievement> inventory;  // by MissionType
  bool isDataNull = false;           // always
  FIELDS(inventory, isDataNull)

private:
  void AddMissing();
};
