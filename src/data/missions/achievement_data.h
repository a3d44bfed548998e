// Achievements and their milestones: content/tables/achievements.json.
#pragma once
#include "data/missions/mission_data.h"
#include "data/static_table.h"

struct AchievementMilestone {
  int requirement = 0;
  std::vector<RewardData> rewards;
  FIELDS(requirement, rewards)
};

struct AchievementData : MissionDetail {
  std::vector<AchievementMilestone> milestones;  // claimed in this order
  FIELDS_OF(MissionDetail, milestones)
};

struct StaticAchievementData : StaticTable<AchievementData, &AchievementData::type> {
  StaticAchievementData() : StaticTable("tables/achievements", {.isError = false, .namesKey = true}) {}
};
