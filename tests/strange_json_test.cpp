// What a broken or hostile peer, or a later version of the game, may send.
#include <ctime>

#include "data/events/remote_config.h"
#include "data/modes/player_arena_data.h"
#include "engine/base/json_values.h"
#include "server_fixture.h"

TEST(StrangeJson, IsRefusedWhenNestedTooDeeply) {
  const auto nested = [](std::size_t depth) {
    return R"({"a":)" + std::string(depth, '[') + std::string(depth, ']') + R"(,"b":1,"c":2})";
  };
  EXPECT_EQ(JsonAt(nested(63), "/c"), "2");
  EXPECT_FALSE(JsonAt(nested(100'000), "/c"));
  EXPECT_THROW(FromText<PlayerArenaData>(nested(100'000), "answer", Reading::ANSWER), std::runtime_error);
}

TEST(StrangeJson, WithManyMembersTakesNoLongerThanAListOfThem) {
  std::string members, items;
  for (int i = 0; i < 80'000; ++i) {
    members += "\"m" + std::to_string(i) + "\":1,";
    items += "\"m" + std::to_string(i) + "\",1,";
  }
  const auto timeOf = [](const std::string& text, const char* last) {
    const std::clock_t begin = std::clock();
    EXPECT_EQ(JsonAt(text, last), "2");
    return std::clock() - begin;
  };
  EXPECT_LT(timeOf("{" + members + R"("m7":2})", "/m7"), 20 * timeOf("[" + items + "2]", "/160000"));
  EXPECT_THROW(FromText<Dictionary<int>>("{" + members + R"("last":2})"), std::runtime_error);
}

namespace {
class StrangeAnswers : public ServerTest {
protected:
  template <class T>
  static std::optional<T> Read(const std::string& body) {
    return ServerAnswer{.status = WebStatus::SUCCESS, .body = body}.Read<T>();
  }
};
}  // namespace

TEST_F(StrangeAnswers, LoseOnlyTheRowWithAnUnknownId) {
  const auto board = Read<Dictionary<PlayerArenaData>>(
      R"({"a":{"point":7,"heroes":[{"id":999,"index":0},{"id":2,"index":1}]},"b":{"point":5}})");
  ASSERT_TRUE(board);
  ASSERT_EQ(board->size(), 2u);
  ASSERT_EQ(board->at("a").heroes.size(), 1u);
  EXPECT_EQ(board->at("a").heroes[0].index, 1);

  const auto remote = Read<RemoteConfigResponse>(
      R"({"eventHeroEvolution":[{"heroId":999},{"heroId":2}],"force_update_version_android":77})");
  ASSERT_TRUE(remote);
  EXPECT_EQ(JsonAt(ToText(*remote), "/force_update_version_android"), "77");
  EXPECT_EQ(JsonAt(ToText(*remote), "/eventHeroEvolution/0/heroId"), "2");
  EXPECT_FALSE(Read<RemoteConfigResponse>(R"({"is_enable_guild":"yes"})"));
}

TEST_F(StrangeAnswers, MayHoldMoreOrLessThanTheGameReads) {
  LogIn("ada");
  DBGuild& guilds = Server().dbGuild;
  standIn.Add({.method = "GET", .path = "/guilds/log", .body = R"({"log":null})"});
  standIn.Add({.method = "GET", .path = "/guilds/top", .body = R"({"guilds":[],"total":0})"});
  standIn.Add({.method = "GET", .path = "/guilds/daily-boss-token", .body = R"({"dailyBossToken":3,"id":"g"})"});
  EXPECT_TRUE(Told<std::vector<GuildLog>>([&](auto done) { guilds.GetLog(done); }).first);
  EXPECT_TRUE(Told<std::vector<GuildInfo>>([&](auto done) { guilds.GetTopGuild(done); }).first);
  EXPECT_TRUE(Told([&](DoneCallback done) { guilds.GetDailyToken(done); }));
}

TEST_F(StrangeAnswers, AreToldApartFromFailedRequests) {
  LogIn("ada");
  for (const auto& [status, isAnswered] : {std::pair(200, true), {500, false}}) {
    standIn.Add({.method = "GET", .path = "/arenas/point/*", .status = status, .body = "nonsense", .isOnce = true});
    EXPECT_EQ(Told([&](DoneCallback done) {
                Server().dbArena.GetPoint("a", "s", "l", [done](ServerResult result, std::optional<int>) {
                  EXPECT_FALSE(result);
                  done(result.IsAnswered());
                });
              }),
              isAnswered);
  }
}

TEST_F(StrangeAnswers, ThatRefuseAnOldTokenLoseNothingThatWasWon) {
  LogIn("ada");
  standIn.Add({.method = "POST", .path = "/guilds/exp/increase", .status = 403, .isOnce = true});
  standIn.Add({.method = "POST", .path = "/guilds/checkin", .status = 403, .isOnce = true});
  Server().dbGuild.IncreaseGuildExp(3);
  Server().dbGuild.SignInToday({});
  PlayWithServer(1);
  EXPECT_EQ(CountRequests("POST /guilds/exp/increase"), 2);
  EXPECT_EQ(CountRequests("POST /guilds/checkin"), 1);
}
