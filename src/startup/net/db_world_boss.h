// The world boss on the game server: who did how much damage in a league this week.
#pragma once
#include "data/modes/world_boss_data.h"
#include "startup/net/answer_cache.h"
#include "startup/net/db_default.h"

struct ServerReport;

class DBWorldBoss : public DBDefault {
public:
  using DBDefault::DBDefault;

  static std::string GetCurrentSeasonString();
  static std::string GetPreviousSeasonString();

  using Leaderboard = Dictionary<PlayerWorldBossData>;  // by player, in no order; this week's is at most 15 minutes old
  void GetLeaderboard(int numberPlayers, const std::string& season, const std::string& league,
                      DataCallback<Leaderboard> done, bool isForceRenew = false);

  void GetPlayerData(const std::string& season, const std::string& league,
                     DataCallback<std::optional<PlayerWorldBossData>> done);       // the player's own
  void SavePlayerData();                                                           // his best score, from his records
  ServerReport ReportOf(std::int64_t score, const WorldBossTeamData& team) const;  // of this season, for later

private:
  AnswerCache<Leaderboard> leaderboards{900};
};
