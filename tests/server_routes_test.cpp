// All that can be asked of the game server: as it should be, twice, with odd values, and by those who mayn't.
#include <regex>

#include "../server/server_call.h"
#include "data/events/remote_config.h"
#include "data/goods/giftcode_data.h"
#include "data/modes/chat_message.h"
#include "data/modes/world_boss_data.h"
#include "server_callers.h"

namespace {
class EveryRoute : public ServerAloneTest {
protected:
  enum Kind { PLAIN, REPORT, FOR_LEADER };  // games give each report a number, and send it until it is answered
  struct Step {
    const Caller& caller;
    std::string method, path, body;
    Kind kind = PLAIN;
  };
  static HttpRequest RequestOf(const Step& step) {
    HttpRequest request{step.method, "own://server" + step.path, {{step.caller.header, step.caller.secret}}, step.body};
    if (step.kind == REPORT) request.headers.emplace_back("x-report-id", "7");
    return request;
  }

  // In this order each is taken.
  std::vector<Step> Story() {
    const std::string boss = "/" + worldBossSeasons.KeyAt(now) + "/league-12", time = ToText(now.UnixMilliseconds());
    const std::string owls = Found(ada, "Owls").id;
    const std::string team = R"([{"id":11,"quality":1,"level":9,"gemstones":{"1":2},"gears":[3],"artifactLevel":1}])";
    const auto said = [](const char* text) { return ToText(ChatMessage{.senderName = "bob", .content = text}); };
    return {
        {nobody, "GET", "/time", "", REPORT},
        {nobody, "GET", "/static/remote_config.txt"},
        {nobody, "GET", "/leaderboard/arenas/" + arena + "?limit=5"},
        {nobody, "GET", "/v2/leaderboard/worldboss" + boss + "?limit=5"},
        {ada, "GET", "/users?name=ada"},
        {ada, "GET", "/users/block"},
        {ada, "GET", "/v2/giftcode/welcome"},
        {ada, "GET", "/arenas?user=" + bob.id + "&week=" + arenaSeasons.KeyAt(now)},
        {ada, "GET", "/arenas/" + arena + "?user_id=" + bob.id},
        {ada, "GET", "/arenas/point/" + arena + "/" + bob.id},
        {ada, "GET", "/v2/arenas/opponents/" + arena},
        {ada, "GET", "/v2/arenas/record/" + arena},
        {ada, "GET", "/v2/worldboss" + boss},
        {ada, "GET", "/guilds?guild_id=" + owls},
        {ada, "GET", "/guilds/search?q=Owls"},
        {ada, "GET", "/guilds/random"},
        {ada, "GET", "/guilds/top"},
        {ada, "GET", "/guilds/log"},
        {ada, "GET", "/guilds/daily-boss-token"},
        {ada, "GET", "/guilds/checkin/users?date=yesterday"},
        {ada, "GET", "/guilds/checkin/count?date="},
        {ada, "GET", "/chat/world?limit=5&after=0"},
        {theOperator, "GET", "/backdoor/users?id=" + bob.id},
        {theOperator, "GET", "/backdoor/users/search?q=bob"},

        {bob, "POST", "/users",
         R"({"profile":{"userName":"bob","avatarId":1,"exp":5400,"lastDayLogin":"2024-05-01","copiesOnTheirWay":[7]}})"},
        {bob, "POST", "/v2/giftcode/used", "code=welcome"},
        {bob, "POST", "/v2/arenas/" + arena, R"({"nickName":"bob","level":5,"heroes":)" + team + "}"},
        {bob, "PUT", "/arenas/team/" + arena, team},
        {bob, "POST", "/arenas/talents/" + arena, R"({"1":2})"},
        {bob, "POST", "/v2/arenas/record/" + arena,
         R"({"pointChanged":16,"opponentPointChanged":16,"time":)" + time + R"(,"opponentId":")" + ada.id + "\"}",
         REPORT},
        {bob, "PUT", "/arenas/revenge/" + arena, R"({"battleTime":")" + time + "\"}", REPORT},
        {bob, "PUT", "/arenas/" + arena, R"({"point":986})", REPORT},
        {bob, "POST", "/v2/worldboss" + boss, ToText(PlayerWorldBossData{.score = 500, .teamData = {{.heroes = {{}}}}}),
         REPORT},
        {bob, "POST", "/guilds/request-join", "guildId=" + owls},
        {ada, "POST", "/guilds/response-join", "accept=true&userId=" + bob.id, FOR_LEADER},
        {ada, "POST", "/guilds/decline-all-requests", "", FOR_LEADER},
        {ada, "POST", "/guilds/update/logo", "logoId=3", FOR_LEADER},
        {ada, "POST", "/guilds/update/notice", "notice=n", FOR_LEADER},
        {ada, "POST", "/guilds/update/description", "description=d", FOR_LEADER},
        {ada, "POST", "/guilds/update/buffs", "buffs=b", FOR_LEADER},
        {ada, "POST", "/guilds/update/auto-accept", "isAutoAccept=true", FOR_LEADER},
        {bob, "POST", "/guilds/update/log", "log=" + ToText(std::vector<GuildLog>{{now, "bob", 10, 500}})},
        {bob, "POST", "/guilds/exp/increase", "exp=5", REPORT},
        {bob, "POST", "/guilds/daily-boss-token", "token=5", REPORT},
        {bob, "POST", "/guilds/checkin"},
        {ada, "POST", "/guilds/member/leader", "leaderId=" + bob.id, FOR_LEADER},
        {bob, "POST", "/guilds/member/kick", "userId=" + ada.id, FOR_LEADER},
        {bob, "POST", "/guilds/disband", "", FOR_LEADER},
        {eve, "POST", "/guilds/create", "name=Larks&logoId=1&isAutoAccept=true&description=d&notice=n"},
        {eve, "POST", "/guilds/leave"},
        {bob, "POST", "/chat/world", said("Hello")},
        {theOperator, "POST", "/backdoor/remoteconfig", ToText(RemoteConfigResponse())},
        {theOperator, "POST", "/backdoor/v2giftcode/", ToText(GiftcodeData{.code = "new"})},
        {theOperator, "POST", "/backdoor/users/block", "userId=" + eve.id},
        {theOperator, "POST", "/backdoor/users/unblock", "userId=" + eve.id},
        {theOperator, "POST", "/backdoor/users/delete", "userId=" + eve.id},
        {nobody, "POST", "/login/facebook", Access("bob")},
        {nobody, "POST", "/login/apple", Access("bob")},
        {nobody, "POST", "/login", "id=FB::" + AccountCodeOf("bob")},
        {nobody, "POST", "/refresh-token", "refreshToken=" + bob.refreshToken},
        {ada, "POST", "/users/delete"},
    };
  }

  // What the step changes is taken back.
  HttpAnswer Try(const Step& step) {
    struct Undo {};
    HttpAnswer answer;
    try {
      server->Database().Together([&] {
        answer = server->Answer(RequestOf(step));
        throw Undo();
      });
    } catch (const Undo&) {
    }
    return answer;
  }

  const Caller ada = EnterArena("ada", 1000), bob = EnterArena("bob", 1000), eve = LogIn("eve");
};

// The same text with an odd value in each place that holds one.
std::vector<std::string> WithOddValues(const std::string& text) {
  static const std::regex value(R"re([=/:\[]("[^"]*"|[^&/?,{}\[\]"]+))re");
  static const std::string tooLong = '"' + std::string(5000, 'a') + '"';
  std::vector<std::string> all;
  for (std::sregex_iterator found(text.begin(), text.end(), value), end; found != end; ++found)
    for (const std::string odd : {"-1", "2147483648", "9223372036854775807", "1e400", "NaN", "null", "", "\"\"",
                                  "\"\xff\"", "[[1]]", tooLong.c_str()})
      all.push_back(std::string(text).replace(std::size_t(found->position(1)), std::size_t(found->length(1)), odd));
  return all;
}
}  // namespace

TEST_F(EveryRoute, CountsOnceWhatComesTwiceAndAnswersOddValues) {
  const std::vector<Step> story = Story();
  for (const ServerRoute& route : ServerRoutes::All())
    EXPECT_TRUE(std::ranges::any_of(
        story, [&](const Step& step) { return ServerCall(RequestOf(step), server->Database(), now).Fits(route); }))
        << route.method << " " << route.path << " is not tried here";

  for (const Step& step : story) {
    SCOPED_TRACE(step.method + " " + step.path);
    for (const std::string& path : WithOddValues(step.path))
      EXPECT_NE(Try({step.caller, step.method, path, step.body}).status, 500) << path;
    for (const std::string& body : WithOddValues(step.body))
      EXPECT_NE(Try({step.caller, step.method, step.path, body}).status, 500) << body;
    for (const Caller* other : {&ada, &bob, &eve})
      if (step.kind == FOR_LEADER && other->id != step.caller.id)
        EXPECT_EQ(Try({*other, step.method, step.path, step.body}).status, 400) << other->id;

    const HttpRequest request = RequestOf(step);
    const HttpAnswer answer = server->Answer(request);
    EXPECT_EQ(answer.status, 200) << answer.body;
    const std::string before = Everything();
    server->Answer({&request, &request});
    if (!step.path.starts_with("/chat/")) EXPECT_TRUE(Everything() == before);  // who says it twice means it
  }
}

TEST_F(EveryRoute, AGuildsLogKeepsWhatTwoMembersWriteAtOnce) {
  const std::string old = ToText(GuildLog{now, "Owl", 1, 0});
  Found(ada, "Owls", true);
  bob.Do("/guilds/request-join", "guildId=" + ada.Read<GuildInfo>("/guilds").id);
  for (const auto& [caller, name] : {std::pair(ada, "ada"), {bob, "bob"}})
    caller.Do("/guilds/update/log", "log=[" + ToText(GuildLog{now, name, 10, 500}) + "," + old + "]");
  EXPECT_EQ(ada.Read<std::vector<GuildLog>>("/guilds/log", "log").size(), 3u);
}
