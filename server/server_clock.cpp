#include "server_clock.h"

#include "data/modes/season.h"
#include "engine/base/format.h"
#include "ranking.h"

namespace {
void DateBack(ServerDatabase& db, DateTime now) {
  for (const char* sql :
       {"UPDATE caughtUp SET until = ?1 WHERE until > ?1", "UPDATE applications SET time = ?1 WHERE time > ?1",
        "UPDATE members SET joined = ?1 WHERE joined > ?1", "UPDATE guilds SET createdAt = ?1 WHERE createdAt > ?1",
        "UPDATE rankings SET entered = ?1 WHERE entered > ?1", "UPDATE reports SET time = ?1 WHERE time > ?1",
        "UPDATE messages SET text = json_set(text, '$.time', ?1) WHERE text ->> '$.time' > ?1",
        "DELETE FROM checkIns WHERE day > ?1"})
    db.Run(sql, now);
  db.Run(
      "UPDATE guilds SET log = (SELECT json_group_array(json_set(value, '$.time', min(value ->> '$.time', ?1))) "
      "FROM json_each(log)) WHERE log ->> '$[0].time' > ?1",  // the newest comes first
      ToIsoText(now));
  for (const auto& [contest, season] :
       {std::pair(Contest::ARENA, arenaSeasons.IndexAt(now)), {Contest::WORLD_BOSS, worldBossSeasons.IndexAt(now)}})
    db.Run("DELETE FROM rankings WHERE contest = ?1 AND season > ?2", int(contest), season);
}
}  // namespace

void FollowClock(ServerDatabase& db, DateTime now) {
  const TimeSpan step = TimeSpan::OfHours(1);
  const auto latest = db.One<DateTime>("SELECT until FROM caughtUp WHERE owner = 'server' AND what = 'clock'");
  if (latest && now > *latest - step && now < *latest + step) return;
  if (!latest || now < *latest) DateBack(db, now);
  db.Run("INSERT OR REPLACE INTO caughtUp VALUES ('server', 'clock', ?1)", now);
}
