// The world boss's leaderboard: who did how much damage, and with whom.
#pragma once
#include "engine/base/type_rules.h"

struct SimpleAllyData {
  int id = 0, level = 0, quality = 0;
  FIELDS(id, level, quality)
  bool operator==(const SimpleAllyData&) const = default;
};

struct WorldBossTeamData {
  SimpleAllyData turret;
  std::vector<SimpleAllyData> heroes;
  FIELDS(turret, heroes)
  bool operator==(const WorldBossTeamData&) const = default;
};

struct PlayerWorldBossData {
  std::optional<std::string> id;  // none while the player is not logged in
  int avatarId = 0, frameId = 0;
  std::string nickName;
  int level = 0, vipPoints = 0;
  std::int64_t score = 0;
  bool isClaimedRewards = false;
  std::optional<WorldBossTeamData> teamData;
  FIELDS(id, avatarId, frameId, nickName, level, vipPoints, score, isClaimedRewards, teamData)
  bool operator==(const PlayerWorldBossData&) const = default;
};
