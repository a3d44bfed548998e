// For tests of the game server alone: callers who send whatever they like.
//   Caller ada = LogIn("ada");
//   EXPECT_EQ(ada.Post("/guilds/leave").status, 400);
#pragma once
#include <gtest/gtest.h>

#include "../server/local_game_server.h"
#include "core/ids/heroes.h"
#include "data/modes/guild_info.h"
#include "data/modes/player_arena_data.h"
#include "data/modes/season.h"
#include "engine/base/json_part.h"
#include "player_fixture.h"
#include "startup/outside/account_code.h"

class ServerAloneTest : public PlayerTest {
protected:
  struct Caller {
    HttpAnswer Ask(const std::string& method, const std::string& path, const std::string& body = "") const {
      return test->server->Answer({method, "own://server" + path, {{header, secret}}, body});
    }
    HttpAnswer Get(const std::string& path) const { return Ask("GET", path); }
    HttpAnswer Post(const std::string& path, const std::string& body = "") const { return Ask("POST", path, body); }
    void Do(const std::string& path, const std::string& body = "") const {
      const HttpAnswer answer = Post(path, body);
      EXPECT_EQ(answer.status, 200) << path << answer.body;
    }
    template <class T>
    T Read(const std::string& path) const {
      const HttpAnswer answer = Get(path);
      EXPECT_EQ(answer.status, 200) << path << answer.body;
      return FromText<T>(answer.body);
    }
    template <class T>
    T Read(const std::string& path, const std::string& member) const {
      return FromText<T>(Read<Dictionary<JsonPart>>(path).at(member).text);
    }

    ServerAloneTest* test;
    std::string header, secret, id, refreshToken;
  };

  ServerAloneTest() { Open({}); }
  void Open(const std::filesystem::path& file) {
    server.emplace(file);
    server->clock = [this] { return now; };
    server->operatorHeader = "X-Operator: sesame";
  }
  static std::string Access(const std::string& person) { return "access_token=" + AccountCodeOf(person); }
  Caller LogIn(const std::string& person) {
    const auto login = FromText<Dictionary<JsonPart>>(nobody.Post("/login/facebook", Access(person)).body);
    return {this, "authorization", "Bearer " + FromText<std::string>(login.at("token").text),
            FromText<Dictionary<std::string>>(login.at("user").text).at("id"),
            FromText<std::string>(login.at("refreshToken").text)};
  }
  Caller EnterArena(const std::string& name, int point) {
    Caller caller = LogIn(name);
    caller.Do("/v2/arenas/" + arena,
              ToText(PlayerArenaData{.nickName = name, .point = point, .heroes = {{.id = HeroID::MINA, .level = 9}}}));
    return caller;
  }
  int PointsOf(const Caller& caller) { return caller.Read<int>("/arenas/point/" + arena + "/" + caller.id); }
  GuildInfo Found(const Caller& leader, const std::string& name, bool isAutoAccept = false) {
    leader.Do("/guilds/create", Format("name={0}&logoId=1&isAutoAccept={1}", name, isAutoAccept ? "true" : "false"));
    return leader.Read<GuildInfo>("/guilds");
  }
  std::string Everything() {  // that is kept
    std::string all;
    ServerDatabase& db = server->Database();
    for (const char* sql :
         {"SELECT id || name || profile FROM accounts", "SELECT text FROM saves", "SELECT socialId FROM blocks",
          "SELECT profile FROM rankings", "SELECT record FROM battles", "SELECT playerId || guild FROM members",
          "SELECT playerId || guild FROM applications", "SELECT playerId || day FROM checkIns",
          "SELECT name || leaderId || exp || orbs || log || notice || description || logoId || buffs FROM guilds",
          "SELECT text FROM messages", "SELECT text FROM settings", "SELECT text FROM giftcodes",
          "SELECT playerId || code FROM usedGiftcodes", "SELECT what || used FROM quotas"})
      for (const std::string& text : db.All<std::string>(sql)) all += text + "\n";
    return all;
  }

  DateTime now = DateParts{2024, 5, 15, 20};
  std::optional<LocalGameServer> server;
  const Caller nobody{this, "Authorization", "Bearer "}, theOperator{this, "x-operator", "sesame"};
  const std::string arena = arenaSeasons.KeyAt(now) + "/league-12";
};
