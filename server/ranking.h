// Who competes in one league for one season, in the arena or against the world boss.
#pragma once
#include "data/modes/player_arena_data.h"
#include "data/modes/season.h"
#include "server_call.h"

enum class Contest { ARENA, WORLD_BOSS };

class Ranking {
public:
  static constexpr int kLowestLeague = 10, kHighestLeague = 15;

  // Only this season and the last one can be asked for. Older ones go, bit by bit, as players enter.
  Ranking(ServerCall& call, Contest contest, const std::string& seasonKey, int league);
  Ranking(ServerCall& call, Contest contest);  // the season and league that the path names first

  struct Entry {
    std::int64_t number = 0, score = 0;
    DateTime entered;
    std::string profile;  // JSON
  };
  std::optional<Entry> Find(const std::string& playerId) const;
  void Keep(const std::string& playerId, std::int64_t score, const std::string& profile, bool hasTeam = false) const;
  std::string Leaders() const;  // as many as the query's "limit" asks for, by id

  bool IsRunning() const { return Seasons().IndexAt(call.now) == season; }
  void RequireOpen() const;  // for results: a game without a connection has a day more
  DateTime Start() const { return Seasons().StartOf(season); }

  ServerCall& call;
  const Contest contest;
  const int league;
  int season = 0;

private:
  const Season& Seasons() const { return contest == Contest::ARENA ? arenaSeasons : worldBossSeasons; }
};

// The arena's entries also have a team that others fight, and records of their battles.
class ArenaRanking : public Ranking {
public:
  ArenaRanking(ServerCall& call, const std::string& seasonKey, int league);
  explicit ArenaRanking(ServerCall& call);

  void KeepPlayer(const PlayerArenaData& player) const;
  void AddPoints(const std::string& playerId, int points) const;  // never below 0
  std::vector<std::string> Neighbours(const std::string& playerId,
                                      std::int64_t point) const;  // profiles of those with a team

  struct Battle {
    std::string winnerId, loserId;
    int pointsWon = 0, pointsLost = 0;
    DateTime time;
  };
  void Record(const Battle& battle) const;  // moves both players' points and tells each whom he met
};
