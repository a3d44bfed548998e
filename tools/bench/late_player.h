// Somebody whose first look at each place is measured.
#pragma once
#include "bench_player.h"
#include "data/records/user_campaign_data.h"
#include "engine/base/ordered_map.h"
#include "tools/lane_player.h"

// Of somebody who has just come to this stage, and whom nothing greets at home. By key, as his store has them.
inline OrderedMap<std::string, std::string> RecordsOfLatePlayer() {
  constexpr int kStage = 839;
  const BenchPlayer player;
  UserData& user = User();
  user.profile.userName = "Wrenna";
  user.profile.isClaimedLoginRewardToday = true;
  user.profile.lastDayLogin = DateTime(2099, 1, 1);
  user.profile.CompleteAllTutorials();
  user.campaign.currentStageId = kStage;
  GrowTo(TeamThatKeptUp(kStage));
  user.Save(true);
  OrderedMap<std::string, std::string> records;
  for (const std::string& key : PlayerStore().Keys("data_user_")) records[key] = PlayerStore().Text(key);
  return records;
}
