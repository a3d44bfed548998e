// What the made-up players do. Nothing runs by itself: whoever is about to look first has them catch up with what was
// due since the last look, which follows from the date alone.
#pragma once
#include "ranking.h"
#include "server_guild.h"

void CatchUpWithArena(const ArenaRanking& arena);  // they enter; their points move a little each day
void CatchUpWithAttacks(const ArenaRanking& arena, const std::string& playerId);
void CatchUpWithWorldBoss(const Ranking& ranking);

void FoundFirstGuilds(ServerCall& call);
void CatchUpWithApplications(ServerCall& call);                 // a made-up leader lets the caller in
void CatchUpWithGuild(const ServerGuild& guild, DateTime now);  // they apply, check in and fight its boss

void CatchUpWithRoom(ServerCall& call, std::int64_t room);

// Something that happens again and again for a player, a guild or a room.
struct MadeUpRhythm {
  std::string owner, what;
  DateTime first;
  TimeSpan period;
  int most = 1;          // of those that nobody was there for, the latest
  bool isLoose = false;  // people don't live by the clock: each time lies anywhere in the period before its own

  struct Beat {
    std::int64_t number;  // 0 for the first
    DateTime time;
  };
  std::vector<Beat> TakeDue(ServerDatabase& db, DateTime now) const;  // each once, the oldest first

private:
  DateTime TimeOf(std::int64_t number) const;
};
