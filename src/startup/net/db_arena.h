// The arena on the game server: players of one league compete for two weeks. Seasons are named by their key, leagues as
// UserChallengeData::GetLeagueString names them.
//   DBService::Instance()->dbArena.GetPoint(id, DBArena::GetCurrentSeasonString(), "league-12", ...);
#pragma once
#include "data/modes/player_arena_data.h"
#include "startup/net/answer_cache.h"
#include "startup/net/db_default.h"

class DBArena : public DBDefault {
public:
  using DBDefault::DBDefault;

  static std::string GetCurrentSeasonString();
  static std::string GetPreviousSeasonString();
  static TimeSpan GetSeasonTimeLeft();
  static DateTime GetSeasonOpening();  // after its first 8 hours, in which last season's rewards are counted
  static bool IsPrepareNewSeason();    // it is not open yet

  // ---- others
  // By player, in no order; none when the server has told nothing. At most 15 minutes old.
  using Leaderboard = std::optional<Dictionary<PlayerArenaData>>;
  void GetLeaderboard(int numberPlayers, const std::string& season, const std::string& league,
                      DataCallback<Leaderboard> done, bool isForceRenew = false);
  void FindOpponents(const std::string& season, const std::string& league,
                     DataCallback<std::vector<PlayerArenaData>> done);
  // In any league of this season; at most two minutes old.
  void GetDataInCurrentWeek(const std::string& userId, DataCallback<std::optional<PlayerArenaData>> done);

  // ---- anybody, by id; none: he is not in that league. A profile also tells his last battles.
  void GetPlayerData(const std::string& userId, const std::string& season, const std::string& league,
                     DataCallback<std::optional<PlayerArenaData>> done);
  void GetPoint(const std::string& userId, const std::string& season, const std::string& league,
                DataCallback<std::optional<int>> done);

  // ---- the player himself
  void SaveLocalPlayerData(const PlayerArenaData& data, const std::string& season, const std::string& league,
                           DoneCallback done);
  void SavePoint(const std::string& season, const std::string& league, int point);  // lowers it
  void SaveTeam(const std::string& season, const std::string& league, const std::vector<TurnBasedHeroData>& heroes,
                DoneCallback done = {});
  void SaveTalents(const std::string& season, const std::string& league, const IdMap<int>& talents,
                   DoneCallback done = {});

  // ---- his battles; the records are at most a minute old
  void GetRecord(const std::string& season, const std::string& league, DataCallback<Dictionary<ArenaRecordData>> done);
  void DeleteRecord(const std::string&, const std::string&, std::int64_t) {}  // the server makes room by itself
  // These two go out with the next SendReports. Until then, another one of the same time takes its place.
  void SaveRecord(const std::string& season, const std::string& league, const ArenaRecordDataBDService& data);
  void RevengeDone(const std::string& season, const std::string& league, std::int64_t battleTime);

  void OnNewDay() override;  // asks anew for everything

private:
  AnswerCache<Leaderboard> leaderboards{900};
  AnswerCache<std::vector<PlayerArenaData>> players{120};
  AnswerCache<Dictionary<ArenaRecordData>> records{60};
};
