// The missions of a day and of a week: content/tables/missions/. How far the player is with them: UserMissionData.
#pragma once
#include "core/ids/missions.h"
#include "data/game_data.h"
#include "data/reward.h"

// What a mission or an achievement asks for.
struct MissionDetail {
  std::string GetDescription(std::int64_t target) const;  // in the player's language

  MissionType type = MissionType::BATTLE_CAMPAIGN;
  std::string formatDescriptionSingular;  // for a target of 1; none: the same
  std::string formatDescriptionFormular;  // English; {0} is the target
  bool isComingSoon = false;
  FIELDS(type, formatDescriptionSingular, formatDescriptionFormular, isComingSoon)
};

struct MissionData : MissionDetail {
  std::string GetDescription() const { return MissionDetail::GetDescription(target); }

  int target = 1;
  int point = 0;  // towards the chests
  RewardData completedRewards;
  FIELDS_OF(MissionDetail, target, point, completedRewards)
};

// A chest that opens with the points of claimed missions.
struct RewardMissionData {
  int requirePoint = 0;
  RewardData rewards;
  FIELDS(requirePoint, rewards)
};

struct StaticMissionData {
  const MissionData* GetData(MissionType type) const;
  int GetMaxPoint() const;
  int GetRequirePoint(int chestIndex) const;  // out of reach for a chest that isn't there, which is logged
  const RewardData* GetRewards(int chestIndex) const;

  std::vector<RewardMissionData> chestRewards;
  std::vector<MissionData> missions;  // in the order in which they are shown
  FIELDS(chestRewards, missions)

private:
  const RewardMissionData* GetChest(int index) const;
};
struct StaticDailyMissionData : StaticMissionData {
  static constexpr const char* kFile = "tables/missions/daily";
};
struct StaticWeeklyMissionData : StaticMissionData {
  static constexpr const char* kFile = "tables/missions/weekly";
};
