// Times are Unix milliseconds. Numbers that make ids (AUTOINCREMENT) never come back.
#include <sqlite3.h>

#include "server_database.h"

namespace {
// Without a number the owner of a copy would be asked for ever which save to take. What no game can read back is no
// copy: it would keep him from storing another one.
constexpr char kNumberCopies[] = R"(
DELETE FROM saves WHERE NOT json_valid(text);
UPDATE saves SET text = json_set(text, '$.profile.copiesOnTheirWay', json_array(1 + abs(random() % 4294967295)))
WHERE text -> '$.profile.copiesOnTheirWay' IS NULL)";

// What makes a file one version newer; the first step also meets files that had all this and no version yet. Servers
// out there have run these steps, so none ever changes: whatever is new comes as another one behind them.
const char* const kSteps[] = {
    R"(
CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, text TEXT);

-- accounts. `profile` is what others see of the save; a block is the person's, and outlasts his account
CREATE TABLE IF NOT EXISTS accounts (
  number INTEGER PRIMARY KEY AUTOINCREMENT, id TEXT UNIQUE, socialId TEXT UNIQUE, name TEXT COLLATE NOCASE,
  profile TEXT);
CREATE INDEX IF NOT EXISTS accountsByName ON accounts (name);
CREATE TABLE IF NOT EXISTS saves (playerId TEXT PRIMARY KEY REFERENCES accounts (id) ON DELETE CASCADE, text TEXT);
CREATE TABLE IF NOT EXISTS blocks (socialId TEXT PRIMARY KEY);
CREATE TABLE IF NOT EXISTS quotas (
  playerId TEXT REFERENCES accounts (id) ON DELETE CASCADE, what TEXT, period INTEGER, used INTEGER,
  PRIMARY KEY (playerId, what)) WITHOUT ROWID;
-- results that were counted, by the names that games give them
CREATE TABLE IF NOT EXISTS reports (
  playerId TEXT REFERENCES accounts (id) ON DELETE CASCADE, report TEXT, time INTEGER,
  PRIMARY KEY (playerId, report)) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS giftcodes (code TEXT PRIMARY KEY COLLATE NOCASE, text TEXT);
CREATE TABLE IF NOT EXISTS usedGiftcodes (
  playerId TEXT REFERENCES accounts (id) ON DELETE CASCADE, code TEXT COLLATE NOCASE,
  PRIMARY KEY (playerId, code)) WITHOUT ROWID;

-- arena and world boss. `profile` is the entry as games read it
CREATE TABLE IF NOT EXISTS rankings (
  number INTEGER PRIMARY KEY, playerId TEXT, contest INTEGER, season INTEGER, league INTEGER, score INTEGER,
  hasTeam INTEGER, entered INTEGER, profile TEXT, UNIQUE (playerId, contest, season, league));
CREATE INDEX IF NOT EXISTS rankingsByScore ON rankings (contest, season, league, score DESC);
CREATE INDEX IF NOT EXISTS opponents ON rankings (contest, season, league, score) WHERE hasTeam;
CREATE TABLE IF NOT EXISTS battles (
  entry INTEGER REFERENCES rankings ON DELETE CASCADE, time INTEGER, record TEXT,
  PRIMARY KEY (entry, time)) WITHOUT ROWID;

-- guilds. A name is found by any part of it, as the beginning of one of its ends
CREATE TABLE IF NOT EXISTS guilds (
  number INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT UNIQUE COLLATE NOCASE, createdAt INTEGER, logoId INTEGER,
  leaderId TEXT, isAutoAccept INTEGER, description TEXT, notice TEXT, exp INTEGER, buffs TEXT DEFAULT '',
  orbs INTEGER DEFAULT 0, dayOfOrbs INTEGER DEFAULT 0, log TEXT DEFAULT '[]');
CREATE INDEX IF NOT EXISTS guildsByExp ON guilds (exp);
CREATE TABLE IF NOT EXISTS guildNameEnds (
  guild INTEGER REFERENCES guilds ON DELETE CASCADE, text TEXT COLLATE NOCASE,
  PRIMARY KEY (guild, text)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS guildsByNameEnd ON guildNameEnds (text);
CREATE TABLE IF NOT EXISTS members (
  playerId TEXT PRIMARY KEY, guild INTEGER REFERENCES guilds ON DELETE CASCADE, joined INTEGER);
CREATE INDEX IF NOT EXISTS membersByGuild ON members (guild);
CREATE TABLE IF NOT EXISTS applications (
  guild INTEGER REFERENCES guilds ON DELETE CASCADE, playerId TEXT, time INTEGER, PRIMARY KEY (guild, playerId));
CREATE INDEX IF NOT EXISTS applicationsByPlayer ON applications (playerId);
CREATE TABLE IF NOT EXISTS checkIns (
  guild INTEGER REFERENCES guilds ON DELETE CASCADE, day INTEGER, playerId TEXT, time INTEGER,
  PRIMARY KEY (guild, day, playerId)) WITHOUT ROWID;

-- chat. A guild's room has the guild's number, the open ones are below 0
CREATE TABLE IF NOT EXISTS messages (number INTEGER PRIMARY KEY AUTOINCREMENT, room INTEGER, senderId TEXT, text TEXT);
CREATE INDEX IF NOT EXISTS messagesByRoom ON messages (room);
CREATE INDEX IF NOT EXISTS messagesBySender ON messages (senderId);

-- up to when the made-up players have done something for a player, a guild or a room
CREATE TABLE IF NOT EXISTS caughtUp (owner TEXT, what TEXT, until INTEGER, PRIMARY KEY (owner, what)) WITHOUT ROWID)",
    // Only the numbers that the server itself has given them.
    "CREATE TABLE deletedAccounts (id TEXT PRIMARY KEY)",
    kNumberCopies,  // of games that did not do so yet
};

// Only in memory: nothing secret is stored, and a game logs in again by itself.
constexpr char kSessions[] = R"(
CREATE TEMP TABLE sessions (number INTEGER PRIMARY KEY, playerId TEXT, token TEXT UNIQUE, refreshToken TEXT UNIQUE);
CREATE INDEX temp.sessionsByPlayer ON sessions (playerId))";

std::size_t VersionOf(const SqlDatabase& database) {
  SqlStatement version(database, "PRAGMA user_version");
  version.Step();
  return std::size_t(version.Int(0));
}
}  // namespace

void NumberCopies(SqlDatabase& database) { database.Run(kNumberCopies); }

void MakeServerTables(SqlDatabase& database) {
  database.Run("BEGIN IMMEDIATE");
  const std::size_t version = VersionOf(database);
  if (version > std::size(kSteps)) throw SqlError(SQLITE_ERROR, "the file belongs to a newer version of this program");
  for (std::size_t step = version; step < std::size(kSteps); ++step) database.Run(kSteps[step]);
  if (version < std::size(kSteps)) database.Run("PRAGMA user_version = " + std::to_string(std::size(kSteps)));
  database.Run("COMMIT");
  database.Run(kSessions);
}
