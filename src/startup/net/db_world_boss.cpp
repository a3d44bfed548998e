#include "startup/net/db_world_boss.h"

#include "core/debug_custom.h"
#include "core/master_info.h"
#include "data/modes/season.h"
#include "data/modes/server_report.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "startup/net/db_service.h"
#include "startup/outside/player_account.h"

std::string DBWorldBoss::GetCurrentSeasonString() { return worldBossSeasons.KeyAt(MasterInfo::GetCurrentDateTime()); }
std::string DBWorldBoss::GetPreviousSeasonString() {
  return worldBossSeasons.KeyBefore(MasterInfo::GetCurrentDateTime());
}

void DBWorldBoss::GetLeaderboard(int numberPlayers, const std::string& season, const std::string& league,
                                 DataCallback<Leaderboard> done, bool isForceRenew) {
  DebugCustom::Log("WorldBoss-GetLeaderboard");
  const std::string path = PathWith("/v2/leaderboard/worldboss/{0}/{1}?limit={2}", season, league, numberPlayers);
  const bool isAsked = isForceRenew || season == GetPreviousSeasonString();  // its rewards follow from the final ranks
  if (!isAsked && leaderboards.Tell(path, done))
    return DebugCustom::LogFormat("Leaderboard Cached, WeekRange={0}, League={1}", season, league);
  Get(path, leaderboards.Keep(path, std::move(done)));
}

void DBWorldBoss::GetPlayerData(const std::string& season, const std::string& league,
                                DataCallback<std::optional<PlayerWorldBossData>> done) {
  DebugCustom::Log("WorldBoss-GetPlayerData");
  Get(PathWith("/v2/worldboss/{0}/{1}", season, league), std::move(done));
}

namespace {
std::string PathOfScore() {
  return PathWith("/v2/worldboss/{0}/{1}", DBWorldBoss::GetCurrentSeasonString(),
                  User().challenges.GetCurrentLeagueStringBoss());
}
PlayerWorldBossData OwnScore() {
  return User().challenges.ConvertToPlayerWorldBossData(Service<PlayerAccount>().GetID());
}
}  // namespace

void DBWorldBoss::SavePlayerData() {
  DebugCustom::Log("WorldBoss-SavePlayerData");
  leaderboards.Forget();  // they change by it
  Report(WithJson("POST", ToText(OwnScore())), PathOfScore());
}

ServerReport DBWorldBoss::ReportOf(std::int64_t score, const WorldBossTeamData& team) const {
  PlayerWorldBossData own = OwnScore();
  own.score = score;
  own.teamData = team;
  return dataBaseService.MakeReport(WithJson("POST", ToText(own)), PathOfScore());
}
