// What players do with each other through the game server.
#include "../server/accounts.h"
#include "core/ids/heroes.h"
#include "data/modes/guild_database.h"
#include "data/modes/season.h"
#include "data/records/user_challenge_data.h"
#include "engine/base/device_clock.h"
#include "server_fixture.h"
#include "startup/net/player_guild.h"

namespace {
class Arena : public ServerTest {
protected:
  Arena() { GoTo(DateTime(2024, 5, 15)); }
  // Players get their ids in the order in which they first log in, so the first to enter is
  // "player-1" and the second "player-2".
  void Enter(const std::string& name, int point) {
    LogIn(name);
    PlayerArenaData profile{.nickName = name, .level = 30, .point = point};
    profile.heroes = {{.id = HeroID::MINA, .level = 12}};
    EXPECT_TRUE(Told([&](DoneCallback done) { arena.SaveLocalPlayerData(profile, season, league, done); }));
  }
  // Gives -1 when the answer holds no point, which no expected value here equals.
  int PointOf(const std::string& id) {
    return Told<std::optional<int>>([&](auto done) { arena.GetPoint(id, season, league, done); }).second.value_or(-1);
  }
  Dictionary<ArenaRecordData> Records() {
    return Told<Dictionary<ArenaRecordData>>([&](auto done) { arena.GetRecord(season, league, done); }).second;
  }
  DBArena& arena = Server().dbArena;
  const std::string season = DBArena::GetCurrentSeasonString(), league = "league-12";
};

class Guilds : public ServerTest {
protected:
  // Returns the server's reason for refusing, or an empty text if the guild was made.
  std::string Create(const std::string& name) {
    std::string refusal;
    Told([&](DoneCallback done) {
      guilds.CreateGuild(name, 3, "Kind & loud: 100%", false, "",
                         [&, done](bool isSuccess, const std::string& message) {
                           refusal = message;
                           done(isSuccess);
                         });
    });
    return refusal;
  }
  // Asks the server first and then gives what the run remembers. Having no guild is a successful
  // answer too, with an empty optional. The reference shows later changes as well, so a test that
  // needs the old state has to copy it.
  const std::optional<GuildInfo>& Own() {
    EXPECT_TRUE(Told([&](DoneCallback done) { guilds.GetUserGuild(done); }));
    return ThisRun<GuildOfRun>().playerGuildInfo;
  }
  DBGuild& guilds = Server().dbGuild;
};
}  // namespace

// A key is the season's number, the day and month of its first day, and the full date of its last.
// So "01-050418042021" runs from 5 to 18 April 2021, and one second before it the season was still
// 00. Arena seasons take 14 days and those of the world boss 7.
TEST(Seasons, AreNamedByTheirDays) {
  struct Case {
    const Season& seasons;
    DateTime date;
    std::string key;
  };
  for (const auto& [seasons, date, key] : {Case{arenaSeasons, DateParts{2021, 4, 4, 23, 59, 59}, "00-220304042021"},
                                           {arenaSeasons, DateTime(2021, 4, 5), "01-050418042021"},
                                           {arenaSeasons, DateTime(2025, 6, 1), "109-260508062025"},
                                           {worldBossSeasons, DateTime(2021, 4, 12), "01-120418042021"},
                                           {worldBossSeasons, DateTime(2023, 12, 30), "142-251231122023"}})
    EXPECT_EQ(seasons.KeyAt(date), key);
  EXPECT_EQ(worldBossSeasons.KeyBefore(DateTime(2021, 4, 12)), "00-050411042021");
}

// The report is written from the side of bob, who wins 20 points: he goes from 1100 to 1120 and
// ada from 1000 to 980. One report has to change the points of both and give each a record.
TEST_F(Arena, OneBattleIsARecordForBoth) {
  Enter("ada", 1000);
  Enter("bob", 1100);  // he plays
  ArenaRecordDataBDService report{.nickName = "ada", .level = 30, .isOpponentWin = false, .pointChanged = 20};
  report.arenaPoint = 1120;
  report.time = 1715731200000;
  report.opponentNickName = "bob";
  report.opponentPointChanged = 20;
  report.opponentArenaPoint = 980;
  report.opponentId = "player-1";
  EXPECT_TRUE(Records().empty());
  arena.SaveRecord(season, league, report);
  // The record is read back only after the waiting reports were sent.
  Server().SendReports();
  EXPECT_EQ(Records().at("1715731200000").nickName, "ada");
  EXPECT_EQ(PointOf("player-2"), 1120);

  LogIn("ada");
  // For ada the same battle lies under the same time, but seen from the other side: the opponent
  // is now bob, and he has won.
  const ArenaRecordData lost = Records().at("1715731200000");
  EXPECT_EQ(lost.id, "player-2");
  EXPECT_TRUE(lost.isOpponentWin);
  EXPECT_EQ(PointOf("player-1"), 980);
  // The time of the battle is what tells which record was avenged.
  arena.RevengeDone(season, league, lost.time);
  Server().SendReports();
  EXPECT_TRUE(Records().at("1715731200000").isRevenge);
  const auto own =
      Told<std::optional<PlayerArenaData>>([&](auto done) { arena.GetPlayerData("player-1", season, league, done); });
  EXPECT_EQ(own.second.value().records, Records());
}

// Nobody else enters in this test, and still at least five opponents have to come, each with six
// heroes, within 300 points and none of them the player himself.
TEST_F(Arena, HasAWorthyOpponentForEverybody) {
  Enter("ada", 1500);
  const auto [isSuccess, opponents] =
      Told<std::vector<PlayerArenaData>>([&](auto done) { arena.FindOpponents(season, league, done); });
  ASSERT_GE(opponents.size(), 5u);
  for (const PlayerArenaData& opponent : opponents) {
    EXPECT_EQ(opponent.heroes.size(), 6u);
    EXPECT_NEAR(opponent.point, 1500, 300);
    EXPECT_NE(opponent.id, "player-1");
  }
}

TEST_F(Arena, ShowsTheRankingThatWasAskedForFor15Minutes) {
  Enter("ada", 2900);
  const auto leaderOf = [&](const std::string& of, bool isForceRenew = false) {
    const auto ranking =
        Told<DBArena::Leaderboard>([&](auto done) { arena.GetLeaderboard(3, season, of, done, isForceRenew); });
    EXPECT_EQ(ranking.second.value().size(), 3u);
    return ranking.second->begin()->second.nickName;
  };
  const std::string path = "GET /leaderboard/arenas/" + season + "/";
  EXPECT_EQ(leaderOf(league), "ada");
  // Another league has its own ranking and must not get the one just kept for the first.
  EXPECT_NE(leaderOf("league-13"), "ada");
  PassDeviceTime(TimeSpan::OfSeconds(899));
  EXPECT_EQ(leaderOf(league), "ada");
  // After 899 seconds the kept answer still serves, so both questions made one request.
  EXPECT_EQ(CountRequests(path + league), 1);
  EXPECT_EQ(leaderOf(league, true), "ada");
  PassDeviceTime(TimeSpan::OfSeconds(900));
  EXPECT_EQ(leaderOf(league), "ada");
  // The forced renewal was the second request. It is kept for less than 900 seconds, so the
  // question at exactly 900 makes the third.
  EXPECT_EQ(CountRequests(path + league), 3);
}

TEST_F(Guilds, AreJoinedAndLeft) {
  LogIn("ada");
  EXPECT_FALSE(Own());
  // The name is taken before a player here has made a guild.
  EXPECT_EQ(Create("oakenwatch"), GuildDatabase::ERROR_MESSAGE_GUILD_NAME_EXIST);
  EXPECT_EQ(Create("Lanterns_Co"), "");
  ASSERT_TRUE(Own());
  const GuildInfo guild = *Own();
  // These characters have a meaning in addresses and forms, so they show that the text comes
  // through unchanged.
  EXPECT_EQ(guild.description, "Kind & loud: 100%");
  EXPECT_GT(guild.id.size(), 16u);

  LogIn("bob");
  EXPECT_FALSE(ThisRun<GuildOfRun>().playerGuildInfo);  // that was ada's
  const MessageCallback ignored = [](bool, const std::string&) {};
  guilds.RequestJoinGuild(guild.id, ignored);
  // The request was sent without waiting for its answer, so the server gets a moment to take it
  // in.
  PlayWithServer(0.1);
  // Asking to join does not make bob a member, and he can't disband the guild either.
  EXPECT_FALSE(Own());
  EXPECT_FALSE(Told([&](DoneCallback done) { guilds.DisbandGuild(done); }));

  LogIn("ada");
  ASSERT_EQ(Own()->pendingRequests.size(), 1u);
  guilds.ResponseJoinGuild("player-2", true, ignored);
  guilds.IncreaseGuildToken(7);
  EXPECT_TRUE(Told([&](DoneCallback done) { guilds.SignInToday(done); }));
  // The second sign-in on the same day is refused.
  EXPECT_FALSE(Told([&](DoneCallback done) { guilds.SignInToday(done); }));
  EXPECT_EQ(Own()->members.size(), 2u);
  EXPECT_EQ(Own()->dailyBossToken, 7);
  EXPECT_TRUE(Told([&](DoneCallback done) { guilds.LeaveGuild(done); }));

  LogIn("bob");
  // The leader has left, so the guild goes over to the remaining member. He now belongs to a guild
  // and can't make another.
  EXPECT_EQ(Own()->leaderId, "player-2");
  EXPECT_EQ(Create("Another"), GuildDatabase::ERROR_MESSAGE_USER_IN_OTHER_GUILD);
}

TEST_F(Guilds, KeepWhatIsKnownWhenTheServerFails) {
  LogIn("ada");
  Create("Lanterns");
  Own();
  // An error status fails, and so does a 200 whose body is a web page. None of them may wipe out
  // the guild that is already known.
  for (const auto& [status, body] : {std::pair{500, ""}, {0, ""}, {406, ""}, {200, "<html>"}}) {
    standIn.Add({.method = "GET", .path = "/guilds*", .status = status, .body = body});
    EXPECT_FALSE(Told([&](DoneCallback done) { guilds.GetUserGuild(done); }));
    EXPECT_FALSE(Told<DBGuild::Guilds>([&](auto done) { guilds.GetTopGuild(done); }).first);
    ASSERT_TRUE(ThisRun<GuildOfRun>().playerGuildInfo);
    EXPECT_EQ(ThisRun<GuildOfRun>().playerGuildInfo->name, "Lanterns");
  }
  standIn.Add({.method = "GET", .path = "/guilds*", .body = "{"});
  EXPECT_TRUE(Told([&](DoneCallback done) { guilds.GetUserGuild(done); }));
  EXPECT_FALSE(ThisRun<GuildOfRun>().playerGuildInfo) << "an answer that can't be read names no guild";
}

TEST_F(Guilds, AreNotForgottenForAnEarlierQuestionsAnswer) {
  LogIn("ada");
  // Only the first question is slow. The delay is taken back before the guild is made, so that the
  // making overtakes the answer.
  standIn.delay = .5;
  bool isToldLate = false;
  guilds.GetUserGuild([&](bool isSuccess) { isToldLate = isSuccess; });
  standIn.delay = 0;
  Create("Lanterns");
  EXPECT_TRUE(Own());
  PlayWithServer(1);
  // The late answer still counts as a success for its caller, but what it says, that ada has no
  // guild, must not replace the newer state.
  EXPECT_TRUE(isToldLate);
  EXPECT_TRUE(ThisRun<GuildOfRun>().playerGuildInfo);
}

TEST_F(Guilds, AreNotAsAnEarlierQuestionsAnswerShowsThem) {
  LogIn("ada");
  Create("Lanterns");
  const std::string id = Own()->id;
  LogIn("bob");
  guilds.RequestJoinGuild(id, {});
  LogIn("ada");
  Own();
  std::optional<GuildInfo>& known = ThisRun<GuildOfRun>().playerGuildInfo;
  // Asks for the guild with an answer that takes half a second and makes the change meanwhile, so
  // the answer arrives afterwards and shows the guild as it was before.
  const auto changeWhileAsked = [&](const std::function<void(DoneCallback)>& change) {
    standIn.delay = .5;
    guilds.GetUserGuild({});
    standIn.delay = 0;
    EXPECT_TRUE(Told(change));
  };
  changeWhileAsked([&](DoneCallback done) {
    guilds.DeclineAllRequests([&, done](bool isDone) {
      // The request is taken out of the remembered guild by the caller, once the server has
      // answered.
      known->RemoveAllPendingRequests();
      done(isDone);
    });
  });
  // One second is longer than the delay, so the outdated answer has arrived when the list is
  // looked at again.
  PlayWithServer(1);
  EXPECT_TRUE(known->pendingRequests.empty());
  changeWhileAsked([&](DoneCallback done) { guilds.LeaveGuild(done); });
  EXPECT_FALSE(known);
  PlayWithServer(1);
  EXPECT_FALSE(known);
}

class GameServer : public ServerTest {};

TEST_F(GameServer, LetsNoBlockedPlayerAmongOthers) {
  Object::Instantiate("ui/ui_manager");
  LogIn("ada");
  const auto check = [&] {
    // Stays empty if neither callback is called.
    std::string told;
    Server().dbUser.CheckBlock([&] { told = "blocked"; }, [&] { told = "free"; });
    PlayWithServer(0.1);
    return told;
  };
  EXPECT_EQ(check(), "free");
  SetBlocked(Rows(), "player-1", true);
  EXPECT_EQ(check(), "blocked");
  standIn.isDown = true;
  // Without the server the player is called neither blocked nor free.
  EXPECT_EQ(check(), "");
}

TEST_F(GameServer, PaysAGiftOnce) {
  LogIn("ada");
  DBUtility& utility = Server().dbUtility;
  const auto ask = [&] {
    return Told<std::optional<GiftcodeData>>([&](auto done) { utility.InputGiftcode("WELCOME", done); });
  };
  EXPECT_EQ(ask().second->rewards.at(0).quantity, 300);
  standIn.isDown = true;  // just then
  // The server can't be reached now, so the report has to wait until SendReports sends it again.
  // Without that the code could be used a second time. It is written in small letters here and in
  // capitals when asked for, and counts as the same code.
  utility.UseGiftcodeDone("welcome");
  PlayWithServer(0.1);
  standIn.isDown = false;
  Server().SendReports();
  PlayWithServer(0.1);
  EXPECT_FALSE(ask().first);
}

TEST_F(GameServer, TellsLastWeeksBossRankingFromThisWeeks) {
  LogIn("ada");
  GoTo(DateTime(2024, 5, 15));
  user.challenges.currentBossLeague = 12;
  // The score of 1,099,511,627,776 doesn't fit into 32 bits, so it also shows that the whole
  // number gets through. It puts the player first in this week's ranking.
  user.challenges.SaveLocalWorldBossHighScore(std::int64_t{1} << 40, {});
  Server().dbWorldBoss.SavePlayerData();
  const auto leaderOf = [&](const std::string& season) {
    return Told<DBWorldBoss::Leaderboard>(
               [&](auto done) { Server().dbWorldBoss.GetLeaderboard(50, season, "league-12", done); })
        .second.begin()
        ->first;
  };
  // The score was saved this week, so last week's ranking must be led by somebody else.
  EXPECT_NE(leaderOf(DBWorldBoss::GetPreviousSeasonString()), "player-1");
  EXPECT_EQ(leaderOf(DBWorldBoss::GetCurrentSeasonString()), "player-1");
}
