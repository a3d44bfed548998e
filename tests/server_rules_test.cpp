// What the game server refuses, and what it keeps.
#include <fstream>

#include "core/ids/heroes.h"
#include "data/events/remote_config.h"
#include "data/goods/giftcode_data.h"
#include "data/modes/chat_message.h"
#include "data/modes/guild_database.h"
#include "server_callers.h"

namespace {
class ServerRules : public ServerAloneTest {
protected:
  static std::string Report(const std::string& opponentId, int own, int his, std::int64_t time = 0) {
    return ToText(ArenaRecordDataBDService{.pointChanged = own,
                                           .arenaPoint = 2'147'483'647,
                                           .time = time,
                                           .opponentNickName = "Nobody",
                                           .opponentPointChanged = his,
                                           .opponentId = opponentId});
  }
  static std::string Said(const std::string& content) { return ToText(ChatMessage{.content = content}); }
  std::vector<ChatMessage> SaidByPlayers(const Caller& reader, const std::string& room, std::int64_t after = 0) {
    auto all = reader.Read<std::vector<ChatMessage>>(Format("/chat/{0}?limit=100&after={1}", room, after), "messages");
    std::erase_if(all, [](const ChatMessage& one) { return !one.senderId.starts_with("player-"); });
    return all;
  }
  const std::string save =
      R"({"profile":{"userName":"Ada'); DROP TABLE saves; --","exp":5400,"copiesOnTheirWay":[7]}})";
};
}  // namespace

TEST_F(ServerRules, BadInputIsRefusedWithAReasonAndChangesNothing) {
  const Caller ada = EnterArena("ada", 1000), bob = EnterArena("bob", 2900);
  ada.Do("/users", save);
  bob.Do("/guilds/request-join", "guildId=" + Found(ada, "Owls", true).id);
  const Caller eve = LogIn("eve"), dan = LogIn("dan");
  Found(dan, "Larks");
  const auto team = [](int count, int firstSlot, int level) {
    std::vector<TurnBasedHeroData> heroes;
    for (int i = 0; i < count; ++i) heroes.push_back({.id = HeroID::MINA, .level = level, .index = firstSlot + i});
    return ToText(heroes);
  };
  const std::string deep = std::string(100'000, '[') + std::string(100'000, ']'), guild = "logoId=1&isAutoAccept=true&";
  const std::string boss = "/v2/worldboss/" + worldBossSeasons.KeyAt(now) + "/league-12";
  struct Case {
    const Caller& caller;
    std::string method, path, body;
    int status = 400;
  };
  const std::string before = Everything();
  for (const auto& [caller, method, path, body, status] : std::vector<Case>{
           {nobody, "POST", "/users", save, 403},
           {ada, "POST", "/users", R"({"profile":{"userName":"A","copiesOnTheirWay":[7]},"a":)" + deep + "}"},
           {ada, "POST", "/users", R"({"profile":{"userName":"A"},"a":")" + std::string(600'000, 'a') + "\"}", 413},
           {ada, "POST", "/users", "{}"},
           {ada, "POST", "/users", R"({"profile":{"userName":"A"}})", 409},
           {ada, "POST", "/users", R"({"profile":{"userName":"A","copiesOnTheirWay":[6,8]}})", 409},
           {ada, "POST", "/users", "<html>"},
           {ada, "POST", "/users", "{\"profile\":{\"userName\":\"A\",\"copiesOnTheirWay\":[7]},\"note\":\"\xff\"}"},
           {ada, "GET", "/guilds/search?q=" + std::string(3000, 'a'), "", 414},
           {ada, "GET", "/leaderboard/arenas/" + arena + "?limit=100000"},
           {ada, "GET", "/leaderboard/arenas/00-220304042021/league-12?limit=5", "", 404},
           {ada, "POST", "/v2/arenas/" + arena, ToText(PlayerArenaData{.nickName = std::string(17, 'a')})},
           {ada, "POST", "/v2/arenas/" + arena, ToText(PlayerArenaData{.nickName = "<size=200>Ada"})},
           {ada, "POST", "/v2/arenas/" + arena, "{\"point\":\"\xff\"}"},
           {eve, "POST", "/v2/arenas/" + arena, R"({"point":2000000000})"},
           {ada, "PUT", "/arenas/team/" + arena, team(9, 0, 5)},
           {ada, "PUT", "/arenas/team/" + arena, team(1, 99, 5)},
           {ada, "PUT", "/arenas/team/" + arena, team(1, 0, -5)},
           {ada, "POST", "/arenas/talents/" + arena, R"({"z1":100000})"},
           {ada, "POST", "/v2/arenas/record/" + arena, Report(bob.id, 65, 32)},
           {ada, "POST", "/v2/arenas/record/" + arena, Report(bob.id, 64, 33)},
           {ada, "POST", "/v2/arenas/record/" + arena, Report(bob.id, 16, -16)},
           {ada, "POST", "/v2/arenas/record/" + arena, Report(ada.id, 16, 16)},
           {ada, "POST", boss, R"({"score":-1})"},
           {eve, "POST", "/guilds/create", guild + "name=" + std::string(17, 'a')},
           {eve, "POST", "/guilds/create", guild + "name=<b>Owls"},
           {eve, "POST", "/guilds/create", guild + "name=Larks&description=" + std::string(3000, 'a')},
           {bob, "POST", "/guilds/exp/increase", "exp=2147483647"},
           {bob, "POST", "/guilds/daily-boss-token", "token=-1"},
           {bob, "POST", "/guilds/update/log", "log=" + ToText(std::vector<GuildLog>(22))},
           {bob, "POST", "/guilds/update/notice", "notice=mine"},
           {bob, "POST", "/guilds/member/kick", "userId=" + ada.id},
           {bob, "POST", "/guilds/disband"},
           {ada, "POST", "/guilds/response-join", "accept=true&userId=" + eve.id},
           {ada, "POST", "/guilds/member/leader", "leaderId=" + eve.id},
           {ada, "POST", "/guilds/member/leader", "leaderId=" + dan.id},
           {ada, "POST", "/guilds/member/kick", "userId=" + dan.id},
           {eve, "GET", "/chat/guild-Owls?limit=100&after=0", "", 404},
           {eve, "POST", "/chat/guild-Owls", Said("Hello"), 404},
           {bob, "POST", "/chat/recruitment", Said("")},
           {bob, "POST", "/chat/world", Said(std::string(101, 'a'))},
           {bob, "POST", "/chat/world", Said("")},
           {ada, "POST", "/backdoor/users/block", "userId=" + bob.id, 404},
           {theOperator, "POST", "/backdoor/remoteconfig", "null"},
           {theOperator, "POST", "/backdoor/remoteconfig", R"({"is_enable_guild":"yes"})"}}) {
    const HttpAnswer answer = caller.Ask(method, path, body);
    EXPECT_EQ(answer.status, status) << path.substr(0, 60) << " " << body.substr(0, 60) << answer.body;
    EXPECT_TRUE(answer.body.starts_with(R"({"msg":")"));
  }
  EXPECT_TRUE(Everything() == before);
}

TEST_F(ServerRules, ABattleMovesThePointsThatTheServerKnows) {
  const Caller ada = EnterArena("ada", 1000), bob = EnterArena("bob", 2900);
  const std::int64_t time = now.UnixMilliseconds();
  for (const std::int64_t told : {time, std::int64_t(0), 2 * time})  // a clock may be far off
    for (int twice = 0; twice < 2; ++twice) ada.Do("/v2/arenas/record/" + arena, Report(bob.id, 20, 10, told));
  EXPECT_EQ(PointsOf(ada), 1060);
  EXPECT_EQ(bob.Read<Dictionary<ArenaRecordData>>("/v2/arenas/record/" + arena).begin()->second.nickName, "ada");
  EnterArena("bob", 2900);  // his game has not heard of it yet
  EXPECT_EQ(PointsOf(bob), 2870);
  bob.Ask("PUT", "/arenas/" + arena, R"({"point":2880})");  // he has left a battle before that
  EXPECT_EQ(PointsOf(bob), 2840);

  int taken = 3;
  while (taken < 99 && ada.Post("/v2/arenas/record/" + arena, Report(bob.id, 1, 1, time + taken)).status == 200)
    ++taken;
  EXPECT_EQ(taken, 31);  // a day's, and one that began before midnight
  EXPECT_EQ(ada.Read<Dictionary<ArenaRecordData>>("/v2/arenas/record/" + arena).size(), 5u);
}

TEST_F(ServerRules, AScoreThatComesLateLowersNone) {
  const Caller ada = LogIn("ada");
  const std::string boss = "/v2/worldboss/" + worldBossSeasons.KeyAt(now) + "/league-12";
  for (const int score : {500, 300}) ada.Do(boss, ToText(PlayerWorldBossData{.score = score}));
  EXPECT_EQ(ada.Read<PlayerWorldBossData>(boss).score, 500);
}

TEST_F(ServerRules, ADeletedAccountLeavesNeitherItsIdNorItsTokens) {
  const Caller ada = EnterArena("ada", 1000), secondPhone = LogIn("ada");
  const std::string guild = Found(ada, "Owls").id;
  ada.Do("/users/delete");
  const Caller bob = LogIn("bob");
  EXPECT_NE(bob.id, ada.id);
  EXPECT_EQ(secondPhone.Post("/users", save).status, 403);
  EXPECT_EQ(nobody.Post("/login/facebook", Access("ada") + "&account=" + ada.id).status, 410);
  EXPECT_EQ(nobody.Post("/refresh-token", "refreshToken=" + secondPhone.refreshToken).status, 401);
  EXPECT_EQ(bob.Get("/arenas/point/" + arena + "/" + ada.id).body, "");
  EXPECT_NE(Found(bob, "Owls").id, guild);
}

TEST_F(ServerRules, SavesWithoutNumbersFollowOneAnother) {
  const Caller ada = LogIn("ada");
  for (const char* plain : {R"({"profile":{"userName":"Ada"}})", R"({"profile":{"userName":"Ada","exp":7}})"}) {
    ada.Do("/users", plain);
    EXPECT_EQ(ada.Get("/users").body, plain);
  }
}

TEST_F(ServerRules, OnlyTheCodeOpensAnAccount) {
  const std::string code = AccountCodeOf("ada"), player = PlayerOfCode(code), lock = LockOfCode(code);
  const Caller ada = EnterArena("ada", 1000);
  Found(ada, "Owls");
  ada.Do("/users", Format(R"({"profile":{"userName":"Ada"},"copyOwner":"{0}"})", player));
  for (const std::string& known : {std::string("ada"), ada.id, player, lock, "FB=" + lock, std::string("Ada"),
                                   std::string("player-1:0"), code.substr(0, 18), std::string()})
    for (const char* login : {"/login/facebook?access_token=", "/login/apple?access_token=", "/login?id=FB::",
                              "/login?id=", "/refresh-token?refreshToken="}) {
      const std::string all = login, path = all.substr(0, all.find('?')), form = all.substr(path.size() + 1) + known;
      const int status = nobody.Post(path, form).status;
      EXPECT_TRUE(status == 400 || status == 401) << login << known;
    }
  const std::string kept = Everything() + server->Database().One<std::string>("SELECT socialId FROM accounts").value();
  EXPECT_EQ(kept.find(code), kept.npos);

  const Caller bob = LogIn("bob");
  for (const char* path : {"/users?name=Ada", "/guilds/search?q=Owls", "/guilds/top", "/users"})
    for (const std::string& secret : {code, player, lock})
      EXPECT_EQ(bob.Get(path).body.find(secret), std::string::npos) << path;
}

TEST_F(ServerRules, ACodeThatNobodyHasMakesNoAccountForWhoComesBack) {
  const std::string comesBack = "&mustExist=true";
  EXPECT_EQ(nobody.Post("/login/facebook", Access("ada") + comesBack).status, 404);
  const Caller ada = LogIn("ada");
  EXPECT_EQ(ada.id, "player-1");
  EXPECT_EQ(nobody.Post("/login/facebook", Access("ada") + comesBack).status, 200);
  ada.Do("/users/delete");
  EXPECT_EQ(nobody.Post("/login/facebook", Access("ada") + comesBack).status, 404);
}

TEST_F(ServerRules, TokensLastUntilManyNewerOnesFollow) {
  const Caller first = LogIn("ada");
  now = now.AddDays(30);
  EXPECT_EQ(first.Get("/users").status, 200);
  for (int i = 0; i < 20; ++i) LogIn("ada");
  EXPECT_EQ(first.Get("/users").status, 403);
}

TEST_F(ServerRules, ABlockEndsOnlyByAGoodGiftCode) {
  theOperator.Do("/backdoor/users/block", "userId=" + LogIn("ada").id);
  LogIn("ada").Do("/users/delete");
  const Caller ada = LogIn("ada");
  EXPECT_EQ(ada.Post("/chat/world", Said("Hello")).status, 406);
  for (const auto& [code, expiry] :
       {std::pair{"old", now.AddDays(-1)}, {"once", now.AddDays(1)}, {"new", now.AddDays(1)}})
    theOperator.Do("/backdoor/v2giftcode/",
                   ToText(GiftcodeData{.code = code, .limitUses = 1, .expiryDate = expiry, .isUnblock = true}));
  LogIn("bob").Do("/v2/giftcode/used", "code=once");
  for (const std::string code : {"old", "once"}) EXPECT_EQ(ada.Post("/v2/giftcode/used", "code=" + code).status, 400);
  EXPECT_EQ(ada.Get("/users/block").status, 406);
  ada.Do("/v2/giftcode/used", "code=NEW");
  EXPECT_EQ(ada.Get("/users/block").status, 200);
}

TEST_F(ServerRules, WhatAnOperatorPublishesLeavesAllElseAsItWas) {
  const auto config = [this] { return nobody.Read<RemoteConfigResponse>("/static/remote_config.txt"); };
  const RemoteConfigResponse before = config();
  theOperator.Do("/backdoor/remoteconfig",
                 R"({"is_enable_chat":0,  // for tonight
                     "data_package_step":{"version":9}})");
  EXPECT_EQ(config().is_enable_chat, 0);
  EXPECT_EQ(config().data_package_step->version, 9);
  EXPECT_EQ(config().data_package_step->timeBegin, before.data_package_step->timeBegin);
  EXPECT_EQ(config().is_enable_guild, before.is_enable_guild);
  EXPECT_EQ(config().eventStarts, before.eventStarts);
  theOperator.Do("/backdoor/remoteconfig", "{}");
  EXPECT_EQ(ToText(config()), ToText(before));
}

TEST_F(ServerRules, LeaderboardsNeedNoLogin) {
  for (const std::string& path :
       {"/leaderboard/arenas/" + arena, "/v2/leaderboard/worldboss/" + worldBossSeasons.KeyAt(now) + "/league-10"})
    EXPECT_EQ(nobody.Read<Dictionary<JsonPart>>(path + "?limit=50").size(), 50u);
}

TEST_F(ServerRules, GuildsAreFoundByAPartOfTheirNameAndKeepTheirOwnToThemselves) {
  for (int i = 12; i >= 0; --i) Found(LogIn(std::to_string(i)), i == 0 ? "Owls" : Format("N{0}_owls", i));
  LogIn("0").Do("/guilds/update/notice", "notice=secret");
  const auto found = LogIn("eve").Read<std::vector<GuildInfo>>("/guilds/search?q=OWLS");
  ASSERT_EQ(found.size(), 10u);
  EXPECT_EQ(found[0].name, "Owls");
  EXPECT_EQ(found[0].notice, "");
  const auto top = LogIn("eve").Read<std::vector<GuildInfo>>("/guilds/top", "guilds");
  EXPECT_EQ(top.size(), 20u);
  EXPECT_TRUE(std::ranges::is_sorted(top, std::greater(), &GuildInfo::exp));
}

TEST_F(ServerRules, AGuildHasThirtyMembersAndTheOldestOfThemFollowsItsLeader) {
  const Caller ada = LogIn("ada"), second = LogIn("1");
  const std::string join = "guildId=" + Found(ada, "Owls", true).id;
  for (int member = 1; member < 30; ++member) LogIn(std::to_string(member)).Do("/guilds/request-join", join);
  EXPECT_NE(LogIn("30").Post("/guilds/request-join", join).body.find(GuildDatabase::ERROR_MESSAGE_GUILD_FULL),
            std::string::npos);
  ada.Do("/guilds/leave");
  EXPECT_EQ(second.Read<GuildInfo>("/guilds").leaderId, second.id);
  LogIn("30").Do("/guilds/request-join", join);
}

TEST_F(ServerRules, AGuildLetsInWhomItsLeaderAcceptsAndTellsWhoCameAndLeft) {
  const Caller ada = LogIn("ada"), bob = LogIn("bob");
  const std::string join = "guildId=" + Found(ada, "Owls").id, answer = "userId=" + bob.id + "&accept=";
  bob.Do("/guilds/request-join", join);
  ada.Do("/guilds/response-join", answer + "false");
  EXPECT_EQ(bob.Get("/guilds").body, "");
  bob.Do("/guilds/request-join", join);
  ada.Do("/guilds/response-join", answer + "true");
  bob.Do("/guilds/checkin");
  now = now.AddDays(1);
  for (const auto& [date, count] : {std::pair("yesterday", "1"), {"", "0"}})
    EXPECT_EQ(ada.Get(std::string("/guilds/checkin/count?date=") + date).body, count);
  bob.Do("/guilds/leave");
  EXPECT_EQ(ada.Read<std::vector<GuildLog>>("/guilds/log", "log").at(0).actionId, int(GuildLogAction::Leave));
}

TEST_F(ServerRules, ARoomTellsEachMessageOnceAndGoesWithItsGuild) {
  const Caller ada = LogIn("ada"), bob = LogIn("bob");
  bob.Do("/guilds/request-join", "guildId=" + Found(ada, "Owls", true).id);
  bob.Do("/chat/guild-Owls", ToText(ChatMessage{.time = std::int64_t{1} << 60, .senderId = ada.id, .content = "one"}));
  EXPECT_EQ(SaidByPlayers(ada, "guild-Owls").at(0).senderId, bob.id);
  EXPECT_EQ(SaidByPlayers(ada, "guild-Owls").at(0).time, now.UnixMilliseconds());
  const std::int64_t last = ada.Read<std::int64_t>("/chat/guild-Owls?limit=100&after=0", "last");
  bob.Do("/chat/guild-Owls", Said("two"));  // by its time the older one
  ASSERT_EQ(SaidByPlayers(ada, "guild-Owls", last).size(), 1u);
  EXPECT_EQ(SaidByPlayers(ada, "guild-Owls", last)[0].content, "two");

  ada.Do("/chat/recruitment", ToText(ChatMessage{.guildRecruitment = GuildRecruitmentData{"x", "Fell_Wardens", 99}}));
  EXPECT_EQ(SaidByPlayers(bob, "recruitment").at(0).guildRecruitment->guildName, "Owls");
  ada.Do("/guilds/disband");
  Found(bob, "Owls");
  EXPECT_TRUE(SaidByPlayers(bob, "guild-Owls").empty());

  int taken = 0;
  while (taken < 99 && bob.Post("/chat/world", Said("again")).status == 200) ++taken;
  EXPECT_EQ(taken, 12);
}

TEST_F(ServerRules, ThoseWhoAskAtOnceAreAnsweredAsIfInTurn) {
  const std::filesystem::path file = folder / "server.db";
  Open(file);
  const Caller ada = LogIn("ada");
  const HttpFields own{{ada.header, ada.secret}};
  const std::vector<HttpRequest> requests{{"POST", "own://server/users", own, save},
                                          {"POST", "own://server/users", {}, "{}"},
                                          {"POST", "own://server/users", own, "{}"},
                                          {"GET", "own://server/chat/world?limit=5&after=0", own},
                                          {"GET", "own://server/users", own}};
  const auto ask = [&] {
    std::vector<const HttpRequest*> all;
    for (const HttpRequest& request : requests) all.push_back(&request);
    std::vector<int> statuses;
    const std::vector<HttpAnswer> answers = server->Answer(all);
    for (const HttpAnswer& answer : answers) statuses.push_back(answer.status);
    EXPECT_EQ(answers.back().body, save);
    return statuses;
  };
  EXPECT_EQ(ask(), (std::vector{200, 403, 400, 200, 200}));

  server->Database().Run("DELETE FROM saves");
  server->Database().Run("DROP TABLE messages");  // the server's own fault costs only who meets it
  ExpectError("can't answer own://server/chat");
  EXPECT_EQ(ask(), (std::vector{200, 403, 400, 500, 200}));
  EXPECT_EQ(ServerDatabase(file).One<std::string>("SELECT text FROM saves"), save);
}

TEST_F(ServerRules, ItsDataAreOneFile) {
  const std::filesystem::path file = folder / "server.db";
  Open(file);
  const Caller ada = EnterArena("ada", 7);
  ada.Do("/users", save);
  Found(ada, "Owls");
  const std::string before = Everything();
  Open(file);
  EXPECT_TRUE(Everything() == before);
  EXPECT_EQ(LogIn("ada").Get("/users").body, save);

  server.reset();
  std::ofstream(file) << "half a file, and no database at all";
  ExpectError("data of the local server");
  Open(file);
  LogIn("ada").Do("/users", save);
  EXPECT_TRUE(std::filesystem::exists(file.string() + ".damaged"));

  Open(folder);  // out of reach: it claims to keep nothing
  ExpectError("can't answer");
  EXPECT_EQ(nobody.Post("/login/facebook", Access("ada")).status, 500);
}

TEST_F(ServerRules, ADamagedPageCostsOnlyWhatStoodOnIt) {
  constexpr int kPlayers = 40, kPage = 4096;
  const std::filesystem::path file = folder / "server.db", kept = folder / "kept";
  Open(file);
  for (int i = 0; i < kPlayers; ++i)
    LogIn(Format("p{0}", i))
        .Do("/users", Format(R"({"profile":{"userName":"{0}","copiesOnTheirWay":[1]}})", std::string(1000, 'a')));
  Found(LogIn("ada"), "Owls");
  server.reset();
  std::filesystem::copy_file(file, kept);

  SetLogListener(nullptr);  // each damage is told
  const std::size_t pages = std::filesystem::file_size(kept) / kPage;
  std::size_t dear = 0;  // pages that lead to all rows of a table
  for (std::size_t page = 0; page < pages; ++page) {
    SCOPED_TRACE(page);
    server.reset();
    std::filesystem::copy_file(kept, file, std::filesystem::copy_options::overwrite_existing);
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(std::streamoff(page) * kPage)
        << std::string(kPage, 'Z');
    Open(file);
    LogIn("ada").Do("/users", save);
    dear += server->Database().One<int>("SELECT count(*) FROM saves") < kPlayers / 3;
  }
  EXPECT_LE(dear, pages / 10);
}

TEST_F(ServerRules, DamageUnderTheRunningServerEndsWithTheNextRequest) {
  const std::filesystem::path file = folder / "server.db";
  Open(file);
  LogIn("ada").Do("/users", save);
  server->Database().Run("PRAGMA wal_checkpoint(TRUNCATE)");
  constexpr int kPage = 4096;
  std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(kPage)
      << std::string(std::filesystem::file_size(file) - kPage, 'Z');
  server->Database().Run("PRAGMA shrink_memory");  // forgets what it has read
  ExpectError("can't answer");
  ExpectError("data of the local server");
  EXPECT_EQ(nobody.Post("/login/facebook", Access("ada")).status, 500);
  LogIn("ada").Do("/users", save);
}

TEST_F(ServerRules, AnIndexThatLacksARowIsMended) {
  const std::filesystem::path file = folder / "server.db";
  Open(file);
  LogIn("ada").Do("/users", save);
  Found(LogIn("ada"), "Owls");
  const auto changeBehind = [&](const char* index, const char* change) {
    server.reset();
    SqlDatabase(file, SqlUse::WRITE)
        .Run(Format("CREATE TEMP TABLE kept AS SELECT * FROM sqlite_master WHERE name = '{0}';"
                    "PRAGMA writable_schema = ON; DELETE FROM sqlite_master WHERE name = '{0}';"
                    "PRAGMA writable_schema = RESET; {1};"
                    "PRAGMA writable_schema = ON; INSERT INTO sqlite_master SELECT * FROM kept",
                    index, change));
    Open(file);
  };
  changeBehind("accountsByName", "UPDATE accounts SET name = 'Bo'");  // at once: an account is found by its indexes
  ExpectError("data of the local server");
  EXPECT_EQ(LogIn("ada").Get("/users").body, save);

  changeBehind("guildsByExp", "UPDATE guilds SET exp = 7");  // when a request comes upon it
  const Caller ada = LogIn("ada");
  ExpectError("can't answer");
  ExpectError("data of the local server");
  EXPECT_EQ(ada.Post("/guilds/exp/increase", "exp=1").status, 500);
  LogIn("ada").Do("/guilds/exp/increase", "exp=1");
}
