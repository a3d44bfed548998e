#include "ranking.h"

#include "data/records/user_challenge_data.h"
#include "made_up_players.h"

namespace {
int LeagueNamed(const std::string& key) {
  for (int league = Ranking::kLowestLeague; league <= Ranking::kHighestLeague; ++league)
    if (key == UserChallengeData::GetLeagueString(league)) return league;
  throw ServerRefusal("no such league", 404);
}

void AddRecord(ServerDatabase& db, const Ranking::Entry& own, const Ranking::Entry& other, ArenaRecordData record) {
  constexpr int kMostRecords = 5;
  const auto met = FromText<PlayerArenaData>(other.profile);
  record.id = met.id;
  record.avatarId = met.avatarId;
  record.frameId = met.frameId;
  record.nickName = met.nickName;
  record.level = met.level;
  while (db.Has("SELECT 1 FROM battles WHERE entry = ?1 AND time = ?2", own.number, record.time))
    ++record.time;  // a revenge names its battle by the time
  db.Run("INSERT INTO battles VALUES (?1, ?2, ?3)", own.number, record.time, ToText(record));
  db.Run(
      "DELETE FROM battles WHERE entry = ?1 AND time <= "
      "(SELECT time FROM battles WHERE entry = ?1 ORDER BY time DESC LIMIT 1 OFFSET ?2)",
      own.number, kMostRecords);
}
}  // namespace

Ranking::Ranking(ServerCall& call, Contest contest, const std::string& seasonKey, int league)
    : call(call), contest(contest), league(league) {
  const bool isCurrent = seasonKey == Seasons().KeyAt(call.now);
  Require(isCurrent || seasonKey == Seasons().KeyBefore(call.now), "no such season", 404);
  season = Seasons().IndexAt(call.now) - (isCurrent ? 0 : 1);
}

Ranking::Ranking(ServerCall& call, Contest contest) : Ranking(call, contest, call.Part(0), LeagueNamed(call.Part(1))) {}

void Ranking::RequireOpen() const {
  Require(call.now < Seasons().StartOf(season + 1).AddDays(1), "this season is over");
}

std::optional<Ranking::Entry> Ranking::Find(const std::string& playerId) const {
  const auto row = call.db.One<std::tuple<std::int64_t, std::int64_t, DateTime, std::string>>(
      "SELECT number, score, entered, profile FROM rankings "
      "WHERE playerId = ?1 AND contest = ?2 AND season = ?3 AND league = ?4",
      playerId, int(contest), season, league);
  if (!row) return std::nullopt;
  return std::make_from_tuple<Entry>(*row);
}

void Ranking::Keep(const std::string& playerId, std::int64_t score, const std::string& profile, bool hasTeam) const {
  call.db.Run(
      "INSERT INTO rankings VALUES (NULL, ?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8) "
      "ON CONFLICT (playerId, contest, season, league) DO UPDATE SET score = ?5, hasTeam = ?6, profile = ?8",
      playerId, int(contest), season, league, score, hasTeam, call.now, profile);
  call.db.Run(
      "DELETE FROM rankings WHERE number IN (SELECT number FROM rankings WHERE contest = ?1 AND season < ?2 LIMIT 4)",
      int(contest), season - 1);
}

std::string Ranking::Leaders() const {
  constexpr int kMostLeaders = 100;
  return JsonObjectOf(call.db.All<std::tuple<std::string, std::string>>(
      "SELECT playerId, profile FROM rankings WHERE contest = ?1 AND season = ?2 AND league = ?3 "
      "ORDER BY score DESC LIMIT ?4",
      int(contest), season, league, call.QueryNumber("limit", 1, kMostLeaders)));
}

// ---- arena
ArenaRanking::ArenaRanking(ServerCall& call, const std::string& seasonKey, int league)
    : Ranking(call, Contest::ARENA, seasonKey, league) {}
ArenaRanking::ArenaRanking(ServerCall& call) : Ranking(call, Contest::ARENA) {}

void ArenaRanking::KeepPlayer(const PlayerArenaData& player) const {
  Keep(player.id, player.point, ToText(player), !player.heroes.empty());
}

void ArenaRanking::AddPoints(const std::string& playerId, int points) const {
  call.db.Run(
      "UPDATE rankings SET score = max(score + ?5, 0), profile = json_set(profile, '$.point', max(score + ?5, 0)) "
      "WHERE playerId = ?1 AND contest = ?2 AND season = ?3 AND league = ?4",
      playerId, int(contest), season, league, points);
}

std::vector<std::string> ArenaRanking::Neighbours(const std::string& playerId, std::int64_t point) const {
  constexpr int kEachWay = 8;
  return call.db.All<std::string>(
      "SELECT * FROM (SELECT profile FROM rankings INDEXED BY opponents WHERE contest = ?1 AND season = ?2 AND "
      "league = ?3 AND hasTeam AND score >= ?4 AND playerId != ?5 ORDER BY score LIMIT ?6) UNION ALL "
      "SELECT * FROM (SELECT profile FROM rankings INDEXED BY opponents WHERE contest = ?1 AND season = ?2 AND "
      "league = ?3 AND hasTeam AND score < ?4 AND playerId != ?5 ORDER BY score DESC LIMIT ?6)",
      int(contest), season, league, point, playerId, kEachWay);
}

void ArenaRanking::Record(const Battle& battle) const {
  const std::optional<Entry> winner = Find(battle.winnerId), loser = Find(battle.loserId);
  Require(winner && loser && winner->number != loser->number, "no such opponent");
  AddPoints(battle.winnerId, battle.pointsWon);
  AddPoints(battle.loserId, -battle.pointsLost);
  const std::int64_t time = battle.time.UnixMilliseconds();
  if (!MadeUpPlayer::Find(battle.winnerId))  // they read no records
    AddRecord(call.db, *winner, *loser, {.time = time, .pointChanged = battle.pointsWon});
  if (!MadeUpPlayer::Find(battle.loserId))
    AddRecord(call.db, *loser, *winner, {.time = time, .isOpponentWin = true, .pointChanged = battle.pointsLost});
}
