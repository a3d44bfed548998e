// Files that earlier versions of the game server have left behind.
#include <fstream>

#include "engine/base/json_values.h"
#include "server_callers.h"

namespace {
// As it was before files had a version. It stays like this, whatever tables there are by now.
constexpr char kFirstFile[] = R"(
CREATE TABLE settings (name TEXT PRIMARY KEY, text TEXT);
CREATE TABLE accounts (
  number INTEGER PRIMARY KEY AUTOINCREMENT, id TEXT UNIQUE, socialId TEXT UNIQUE, name TEXT COLLATE NOCASE,
  profile TEXT);
CREATE INDEX accountsByName ON accounts (name);
CREATE TABLE saves (playerId TEXT PRIMARY KEY REFERENCES accounts (id) ON DELETE CASCADE, text TEXT);
CREATE TABLE blocks (socialId TEXT PRIMARY KEY);
CREATE TABLE quotas (
  playerId TEXT REFERENCES accounts (id) ON DELETE CASCADE, what TEXT, period INTEGER, used INTEGER,
  PRIMARY KEY (playerId, what)) WITHOUT ROWID;
CREATE TABLE reports (
  playerId TEXT REFERENCES accounts (id) ON DELETE CASCADE, report TEXT, time INTEGER,
  PRIMARY KEY (playerId, report)) WITHOUT ROWID;
CREATE TABLE giftcodes (code TEXT PRIMARY KEY COLLATE NOCASE, text TEXT);
CREATE TABLE usedGiftcodes (
  playerId TEXT REFERENCES accounts (id) ON DELETE CASCADE, code TEXT COLLATE NOCASE,
  PRIMARY KEY (playerId, code)) WITHOUT ROWID;
CREATE TABLE rankings (
  number INTEGER PRIMARY KEY, playerId TEXT, contest INTEGER, season INTEGER, league INTEGER, score INTEGER,
  hasTeam INTEGER, entered INTEGER, profile TEXT, UNIQUE (playerId, contest, season, league));
CREATE INDEX rankingsByScore ON rankings (contest, season, league, score DESC);
CREATE INDEX opponents ON rankings (contest, season, league, score) WHERE hasTeam;
CREATE TABLE battles (
  entry INTEGER REFERENCES rankings ON DELETE CASCADE, time INTEGER, record TEXT,
  PRIMARY KEY (entry, time)) WITHOUT ROWID;
CREATE TABLE guilds (
  number INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT UNIQUE COLLATE NOCASE, createdAt INTEGER, logoId INTEGER,
  leaderId TEXT, isAutoAccept INTEGER, description TEXT, notice TEXT, exp INTEGER, buffs TEXT DEFAULT '',
  orbs INTEGER DEFAULT 0, dayOfOrbs INTEGER DEFAULT 0, log TEXT DEFAULT '[]');
CREATE INDEX guildsByExp ON guilds (exp);
CREATE TABLE guildNameEnds (
  guild INTEGER REFERENCES guilds ON DELETE CASCADE, text TEXT COLLATE NOCASE,
  PRIMARY KEY (guild, text)) WITHOUT ROWID;
CREATE INDEX guildsByNameEnd ON guildNameEnds (text);
CREATE TABLE members (
  playerId TEXT PRIMARY KEY, guild INTEGER REFERENCES guilds ON DELETE CASCADE, joined INTEGER);
CREATE INDEX membersByGuild ON members (guild);
CREATE TABLE applications (
  guild INTEGER REFERENCES guilds ON DELETE CASCADE, playerId TEXT, time INTEGER, PRIMARY KEY (guild, playerId));
CREATE INDEX applicationsByPlayer ON applications (playerId);
CREATE TABLE checkIns (
  guild INTEGER REFERENCES guilds ON DELETE CASCADE, day INTEGER, playerId TEXT, time INTEGER,
  PRIMARY KEY (guild, day, playerId)) WITHOUT ROWID;
CREATE TABLE messages (number INTEGER PRIMARY KEY AUTOINCREMENT, room INTEGER, senderId TEXT, text TEXT);
CREATE INDEX messagesByRoom ON messages (room);
CREATE INDEX messagesBySender ON messages (senderId);
CREATE TABLE caughtUp (owner TEXT, what TEXT, until INTEGER, PRIMARY KEY (owner, what)) WITHOUT ROWID;

INSERT INTO accounts VALUES (7, 'player-7', 'FB::ada', 'Ada', '{"userName":"Ada","avatarId":2,"exp":5400}');
INSERT INTO saves VALUES ('player-7', '{"profile":{"userName":"Ada","exp":5400},"copyOwner":"ada"}');
INSERT INTO accounts VALUES (5, 'player-5', 'FB::cy', 'Cy', '{"userName":"Cy"}');
INSERT INTO saves VALUES ('player-5', '{"profile":{"userName":"Cy","ex');
INSERT INTO blocks VALUES ('FB::eve');
INSERT INTO guilds (number, name, createdAt, logoId, leaderId, isAutoAccept, description, notice, exp)
  VALUES (3, 'Owls', 1715700000000, 1, 'player-7', 0, 'Kind', '', 40);
INSERT INTO members VALUES ('player-7', 3, 1715700000000);
INSERT INTO caughtUp VALUES ('server', 'clock', 1715800000000);
)";

// Starts each test from a file with the tables and rows of kFirstFile, then lets the present
// server open it. The rows are chosen for what can go wrong: a whole save, a save cut off in the
// middle, a guild with a member, and a block on someone without an account.
class ServerVersions : public ServerAloneTest {
protected:
  // The server of the base class is let go before the file is written. The database object is a
  // temporary, so its connection is closed again before a test opens the file. The script sets no
  // user_version, which SQLite then reports as 0.
  ServerVersions() {
    server.reset();
    SqlDatabase(file, SqlUse::WRITE).Run(kFirstFile);
  }
  // Opens the file and goes through what the old rows must have become. It also saves and adds
  // players, so it changes the file: Ada's exp is 5400 when it begins, and the save it sends says
  // 5500. Call it once for a file.
  void ExpectAllIsThere() {
    Open(file);
    // The old row knows her as FB::ada, but she logs in with an account code. She must still
    // arrive at player-7 and not at a new account.
    const Caller ada = LogIn("ada");
    EXPECT_EQ(ada.id, "player-7");
    const std::string copy = ada.Get("/users").body;
    EXPECT_EQ(JsonAt(copy, "/profile/exp"), "5400");
    // The old save has no such number, so the server must have added one. If it is missing, the
    // empty text becomes 0 and the next check fails.
    const std::string number = JsonAt(copy, "/profile/copiesOnTheirWay/0").value_or("");
    EXPECT_GT(std::atoll(number.c_str()), 0) << "games know a copy by it";
    // The file says "ada" here. The owner must have been rewritten to the player that her code
    // stands for.
    EXPECT_EQ(JsonAt(copy, "/copyOwner"), ToText(PlayerOfCode(AccountCodeOf("ada"))));
    EXPECT_EQ(ada.Read<GuildInfo>("/guilds").name, "Owls");
    // The next save hands the number back as copyNumber, as a game does that has loaded this copy.
    ada.Do("/users", R"({"profile":{"userName":"Ada","exp":5500,"copiesOnTheirWay":[1],"copyNumber":)" + number + "}}");
    const Caller cy = LogIn("cy");
    EXPECT_EQ(cy.id, "player-5");
    // The text in the file breaks off inside "ex and is no valid JSON. The account outlives it,
    // and a new save can be stored in its place.
    EXPECT_EQ(cy.Get("/users").body, "") << "half a save is no copy";
    cy.Do("/users", R"({"profile":{"userName":"Cy","copiesOnTheirWay":[1]}})");
    // Numbers go on after the highest one in the file, which is 7, although player-5 was inserted
    // last. Bob has to be the first newcomer to log in, or he would get a later number.
    EXPECT_EQ(LogIn("bob").id, "player-8");
    EXPECT_EQ(nobody.Post("/login/facebook", "access_token=ada").status, 400) << "by her old id";
    // The file blocks FB::eve without having an account for her, so the block must hold for the
    // account she gets only now.
    EXPECT_EQ(LogIn("eve").Get("/users/block").status, 406);
  }
  const std::filesystem::path file = folder / "server.db";
};
}  // namespace

TEST_F(ServerVersions, TheFirstFileGoesOn) { ExpectAllIsThere(); }

TEST_F(ServerVersions, WhatIsLeftOfADamagedFirstFileGoesOn) {
  constexpr int kPage = 4096;  // the last one
  // Opening with in as well as out keeps the rest of the file, which out alone would empty. The
  // 4096 bytes at the end are overwritten in place, so the file keeps its length and only its
  // content is damaged.
  std::fstream(file, std::ios::in | std::ios::out | std::ios::binary)
          .seekp(std::streamoff(std::filesystem::file_size(file)) - kPage)
      << std::string(kPage, 'Z');
  ExpectError("data of the local server");
  ExpectAllIsThere();
}

// The server must refuse such a file and leave it as it is. Logging in then fails with 500 instead
// of starting on empty tables. Once the version is back at 0, the full check shows that the
// refusal has changed none of the rows it looks at.
TEST_F(ServerVersions, AFileOfALaterVersionIsLeftToIt) {
  SqlDatabase(file, SqlUse::WRITE).Run("PRAGMA user_version = 1000");
  Open(file);
  ExpectError("newer version");
  EXPECT_EQ(nobody.Post("/login/facebook", Access("ada")).status, 500);
  // The server lets go of the file before another connection writes to it.
  server.reset();
  SqlDatabase(file, SqlUse::WRITE).Run("PRAGMA user_version = 0");
  ExpectAllIsThere();
}
