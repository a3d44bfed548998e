#include "startup/net/db_arena.h"

#include "core/debug_custom.h"
#include "core/master_info.h"
#include "data/modes/season.h"
#include "startup/net/db_service.h"

namespace {
struct ToldArenaPlayer : PlayerArenaData {
  FIELDS_OF(PlayerArenaData, records)
};
}  // namespace

// ---- seasons
std::string DBArena::GetCurrentSeasonString() { return arenaSeasons.KeyAt(MasterInfo::GetCurrentDateTime()); }
std::string DBArena::GetPreviousSeasonString() { return arenaSeasons.KeyBefore(MasterInfo::GetCurrentDateTime()); }

TimeSpan DBArena::GetSeasonTimeLeft() {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  return arenaSeasons.StartOf(arenaSeasons.IndexAt(now) + 1) - now;
}
DateTime DBArena::GetSeasonOpening() {
  return arenaSeasons.StartOf(arenaSeasons.IndexAt(MasterInfo::GetCurrentDateTime())) + TimeSpan::OfHours(8);
}
bool DBArena::IsPrepareNewSeason() { return MasterInfo::GetCurrentDateTime() < GetSeasonOpening(); }

void DBArena::OnNewDay() {
  leaderboards.Forget();
  players.Forget();
  records.Forget();
}

// ---- others
void DBArena::GetLeaderboard(int numberPlayers, const std::string& season, const std::string& league,
                             DataCallback<Leaderboard> done, bool isForceRenew) {
  DebugCustom::Log("[Arena-GetLeaderboard]");
  const std::string path = PathWith("/leaderboard/arenas/{0}/{1}?limit={2}", season, league, numberPlayers);
  if (!isForceRenew && leaderboards.Tell(path, done))
    return DebugCustom::Log("Leaderboard Cached, WeekRange=" + season);
  Get(path, leaderboards.Keep(path, std::move(done)));
}

void DBArena::FindOpponents(const std::string& season, const std::string& league,
                            DataCallback<std::vector<PlayerArenaData>> done) {
  DebugCustom::Log("Arena-FindOpponents");
  Get(PathWith("/v2/arenas/opponents/{0}/{1}", season, league), std::move(done));
}

void DBArena::GetDataInCurrentWeek(const std::string& userId, DataCallback<std::optional<PlayerArenaData>> done) {
  DebugCustom::Log("Arena-GetPlayerDataInCurrentWeek");
  const std::string path = PathWith("/arenas?user={0}&week={1}", userId, GetCurrentSeasonString());
  const DataCallback<std::vector<PlayerArenaData>> last = [done](ServerResult result, const auto& inLeagues) {
    done(result, inLeagues.empty() ? std::nullopt : std::optional(inLeagues.back()));
  };
  if (!players.Tell(path, last)) Get(path, players.Keep(path, last));
}

// ---- anybody
void DBArena::GetPlayerData(const std::string& userId, const std::string& season, const std::string& league,
                            DataCallback<std::optional<PlayerArenaData>> done) {
  DebugCustom::Log("Arena-GetPlayerData");
  Get(PathWith("/arenas/{0}/{1}?user_id={2}", season, league, userId),
      [done = std::move(done)](const ServerAnswer& answer) {
        const auto player = answer.Read<std::optional<ToldArenaPlayer>>().value_or(std::nullopt);
        done(ServerResult(answer, player || (answer.IsSuccess() && answer.body.empty())), player);
      });
}

void DBArena::GetPoint(const std::string& userId, const std::string& season, const std::string& league,
                       DataCallback<std::optional<int>> done) {
  DebugCustom::Log("Arena-GetPoint");
  Get(PathWith("/arenas/point/{0}/{1}/{2}", season, league, userId), std::move(done));
}

// ---- the player himself
void DBArena::SaveLocalPlayerData(const PlayerArenaData& data, const std::string& season, const std::string& league,
                                  DoneCallback done) {
  DebugCustom::Log("[Arena-SavePlayerData]");
  leaderboards.Forget();  // he stands there from now on, perhaps with another name
  PostJson(PathWith("/v2/arenas/{0}/{1}", season, league), ToText(data), std::move(done));
}

void DBArena::SavePoint(const std::string& season, const std::string& league, int point) {
  DebugCustom::Log("Arena-SavePoint");
  leaderboards.Forget();
  Report(WithJson("PUT", R"({"point":)" + std::to_string(point) + "}"), PathWith("/arenas/{0}/{1}", season, league));
}

void DBArena::SaveTeam(const std::string& season, const std::string& league,
                       const std::vector<TurnBasedHeroData>& heroes, DoneCallback done) {
  DebugCustom::Log("Arena-SaveTeam");
  PutJson(PathWith("/arenas/team/{0}/{1}", season, league), ToText(heroes), std::move(done));
}

void DBArena::SaveTalents(const std::string& season, const std::string& league, const IdMap<int>& talents,
                          DoneCallback done) {
  DebugCustom::Log("Arena-SaveTalents");
  PostJson(PathWith("/arenas/talents/{0}/{1}", season, league), ToText(talents), std::move(done));
}

// ---- his battles
void DBArena::GetRecord(const std::string& season, const std::string& league,
                        DataCallback<Dictionary<ArenaRecordData>> done) {
  DebugCustom::Log("Arena-GetRecord");
  const std::string path = PathWith("/v2/arenas/record/{0}/{1}", season, league);
  const std::string question = dataBaseService.UserId() + path;  // another player has others
  if (records.Tell(question, done)) return DebugCustom::Log("RecordData Cached, WeekRange=" + season);
  Get(path, records.Keep(question, std::move(done)));
}

void DBArena::SaveRecord(const std::string& season, const std::string& league, const ArenaRecordDataBDService& data) {
  DebugCustom::Log("Arena-SaveRecord");
  records.Forget();
  leaderboards.Forget();
  dataBaseService.KeepReport(WithJson("POST", ToText(data)), PathWith("/v2/arenas/record/{0}/{1}", season, league),
                             data.time);
}

void DBArena::RevengeDone(const std::string& season, const std::string& league, std::int64_t battleTime) {
  DebugCustom::Log("Arena-RevengeDone");
  records.Forget();  // or the same revenge could be taken twice
  Dictionary<std::string> body;
  body["battleTime"] = std::to_string(battleTime);
  body["userId"] = dataBaseService.UserId();
  dataBaseService.KeepReport(WithJson("PUT", ToText(body)), PathWith("/arenas/revenge/{0}/{1}", season, league),
                             battleTime);
}
