#include "server_clock.h"

#include "engine/base/format.h"

namespace {
// Nothing is deleted: it may be this date that is wrong.
void DateBack(ServerDatabase& db, DateTime now) {
  for (const char* sql :
       {"UPDATE caughtUp SET until = ?1 WHERE until > ?1", "UPDATE applications SET time = ?1 WHERE time > ?1",
        "UPDATE members SET joined = ?1 WHERE joined > ?1", "UPDATE guilds SET createdAt = ?1 WHERE createdAt > ?1",
        "UPDATE rankings SET entered = ?1 WHERE entered > ?1", "UPDATE reports SET time = ?1 WHERE time > ?1",
        "UPDATE messages SET text = json_set(text, '$.time', ?1) WHERE text ->> '$.time' > ?1"})
    db.Run(sql, now);
  db.Run(
      "UPDATE guilds SET log = (SELECT json_group_array(json_set(value, '$.time', min(value ->> '$.time', ?1))) "
      "FROM json_each(log)) WHERE log ->> '$[0].time' > ?1",  // the newest comes first
      ToIsoText(now));
}
}  // namespace

void FollowClock(ServerDatabase& db, DateTime now) {
  const TimeSpan step = TimeSpan::OfHours(1);
  const auto latest = db.One<DateTime>("SELECT until FROM caughtUp WHERE owner = 'server' AND what = 'clock'");
  if (latest && now > *latest - step && now < *latest + step) return;
  if (!latest || now < *latest) DateBack(db, now);
  db.Run("INSERT OR REPLACE INTO caughtUp VALUES ('server', 'clock', ?1)", now);
}
