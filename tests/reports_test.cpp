// What the game server counts reaches it, and counts once, whatever happens as a battle ends.
#include "core/master_info.h"
#include "data/modes/season.h"
#include "data/records/user_challenge_data.h"
#include "engine/base/device_clock.h"
#include "server_fixture.h"
#include "startup/net/arena_exchanges.h"

namespace {
class Results : public ServerTest {
protected:
  Results() {
    GoTo(DateTime(2024, 5, 15));
    LogIn("ada");
    user.challenges.currentBossLeague = 12;
    const PlayerArenaData own{.nickName = "ada", .level = 30, .point = 1000};
    EXPECT_TRUE(Told([&](DoneCallback done) { arena.SaveLocalPlayerData(own, season, "league-12", done); }));
    EXPECT_TRUE(Told([&](DoneCallback done) {
      guilds.CreateGuild("Lanterns", 0, "Hi", false, "", [done](bool isMade, const auto&) { done(isMade); });
    }));
  }

  // 16 points in the arena, seven orbs for the guild, and a better score against the world boss.
  void Win() {
    PassDeviceTime(TimeSpan::OfSeconds(90));
    arena.SaveRecord(season, "league-12",
                     {.pointChanged = 16,
                      .time = MasterInfo::GetCurrentDateTime().UnixMilliseconds(),
                      .opponentPointChanged = 16,
                      .opponentId = "wanderer-120"});
    guilds.IncreaseGuildToken(7);
    guilds.IncreaseGuildExp(7);
    user.challenges.SaveLocalWorldBossHighScore(user.challenges.worldBossBestScore + 500, {});
    Server().dbWorldBoss.SavePlayerData();
    user.Save(true);
    PlayWithServer(0.1);
  }

  void ExpectCounted(int wins, int today) {
    Server().SendReports();  // as home does
    PlayWithServer(0.1);
    const auto score = [this](int contest) {
      return Rows().One<int>("SELECT max(score) FROM rankings WHERE playerId = 'player-1' AND contest = ?1", contest);
    };
    EXPECT_EQ(score(0), 1000 + 16 * wins);
    EXPECT_EQ(score(1), 500 * wins);
    EXPECT_EQ(Rows().One<int>("SELECT exp FROM guilds WHERE name = 'Lanterns'"), 7 * wins);
    EXPECT_EQ(Rows().One<int>("SELECT orbs FROM guilds WHERE name = 'Lanterns'"), 7 * today);
  }

  DBArena& arena = Server().dbArena;
  DBGuild& guilds = Server().dbGuild;
  const std::string season = DBArena::GetCurrentSeasonString();
};
}  // namespace

TEST_F(Results, StandInTheRankingsAtOnce) {
  const auto points = [&] {
    const auto told =
        Told<DBArena::Leaderboard>([&](const auto& done) { arena.GetLeaderboard(50, season, "league-12", done); });
    for (const auto& [key, player] : told.second.value())
      if (player.id == "player-1") return player.point;
    return -1;
  };
  const auto score = [&]() -> std::int64_t {
    const auto told = Told<DBWorldBoss::Leaderboard>([&](const auto& done) {
      Server().dbWorldBoss.GetLeaderboard(50, DBWorldBoss::GetCurrentSeasonString(), "league-12", done);
    });
    for (const auto& [key, player] : told.second)
      if (player.id == "player-1") return player.score;
    return -1;
  };
  SetArenaPoints("player-1", 5000);  // among the fifty who are shown
  user.challenges.worldBossBestScore = 1'000'000'000;
  EXPECT_EQ(points(), 5000);
  EXPECT_EQ(score(), -1);
  Win();
  Server().SendReports();
  PlayWithServer(0.1);
  EXPECT_EQ(points(), 5016);
  EXPECT_EQ(score(), 1'000'000'500);
}

TEST_F(Results, CountOnceWhateverHappensAsTheBattleEnds) {
  standIn.isDown = true;  // no connection
  Win();
  EXPECT_EQ(user.challenges.reports.size(), 4u);
  standIn.isDown = false;
  ExpectCounted(1, 1);

  standIn.delay = 5;  // the game dies before the answer comes
  Win();
  Crash();
  standIn.delay = 0;
  LogIn("ada");
  ExpectCounted(2, 2);

  ExpireTokens();
  Win();
  ExpectCounted(3, 3);

  GoTo(DateTime(2024, 5, 16));
  standIn.Add({.method = "POST", .path = "/*", .status = 500, .body = R"({"msg":"try again later"})"});
  Win();
  for (const char* page : {"<html>Welcome to this hotel</html>", "Service is resting", ""}) {
    standIn.Add({.method = "POST", .path = "/*", .body = page});
    Server().SendReports();
    PlayWithServer(0.1);
  }
  standIn.Forget("POST", "/*");
  ExpectCounted(4, 1);
  EXPECT_TRUE(user.challenges.reports.empty());
}

TEST_F(Results, CountBeforeThePenaltyForTheNextBattle) {
  arena.SaveRecord(
      season, "league-12",
      {.isOpponentWin = true, .pointChanged = 16, .opponentPointChanged = 16, .opponentId = "wanderer-120"});
  user.challenges.arenaCurrentLeague = 12;
  user.challenges.PlayArena();
  CheckArena();  // he left it
  PlayWithServer(0.2);
  EXPECT_EQ(ArenaEntryOf("player-1").point, 1000 - 16 - 30);
}

TEST_F(Results, DoNotPileUpWhenTheServerTakesNone) {
  standIn.Add({.method = "POST", .path = "/*", .status = 406, .body = R"({"msg":"blocked"})"});
  for (int day = 0; day < 150; ++day) guilds.IncreaseGuildExp(day);
  PlayWithServer(0.1);
  EXPECT_EQ(user.challenges.reports.size(), 100u);
  EXPECT_TRUE(user.challenges.reports.back().body.ends_with("149"));

  const int asked = CountRequests("POST /guilds/exp/increase");
  Server().SendReports();
  PlayWithServer(0.1);
  EXPECT_EQ(CountRequests("POST /guilds/exp/increase"), asked + 1) << "is he still blocked?";
}

TEST_F(Results, KeepNobodyWaitingWhenTheNetworkIsSilent) {
  standIn.delay = 100;
  bool isTold = false;
  for (int exp = 1; exp <= 2; ++exp) {
    guilds.IncreaseGuildExp(exp);
    PlayWithServer(3);
  }
  Server().SendReports([&] { isTold = true; });
  for (int second = 0; second < 60; second += 5) {
    Server().SendReports();  // as home does
    PlayWithServer(5);
  }
  EXPECT_TRUE(isTold);
}

TEST_F(Results, AreNotThoseOfWhoLogsInNext) {
  standIn.isDown = true;
  Win();
  standIn.isDown = false;
  LogIn("bob");
  Told([&](DoneCallback done) { arena.SaveLocalPlayerData({.nickName = "bob"}, season, "league-12", done); });
  ExpectCounted(0, 0);
  LogIn("ada");
  ExpectCounted(1, 1);
}

TEST_F(Results, MayComeADayAfterTheSeason) {
  for (const auto& [day, wins] : {std::pair{27, 1}, {28, 1}}) {
    GoTo(DateParts{2024, 5, 26, 23, 50});
    standIn.isDown = true;
    Win();
    GoTo(DateParts{2024, 5, day, 9});
    standIn.isDown = false;
    Server().SendReports();
    PlayWithServer(0.1);
    EXPECT_EQ(Rows().One<int>("SELECT score FROM rankings WHERE playerId = 'player-1' AND contest = 0"),
              1000 + 16 * wins);
    EXPECT_TRUE(user.challenges.reports.empty()) << "what is too late is asked no more";
  }
}
