// For tests of what the game and its server say to each other. The local game server answers; rules of the stand-in
// come first, as in playthroughs:
//   class Guilds : public ServerTest {};
//   TEST_F(Guilds, HaveNames) {
//     LogIn("ada");
//     standIn.Add({.method = "POST", .path = "/guilds/create", .status = 500, .isOnce = true});
//     EXPECT_FALSE(Told([&](DoneCallback done) { Server().dbGuild.LeaveGuild(done); }));
#pragma once
#include "../tools/playtest/stand_in_server.h"
#include "player_fixture.h"
#include "startup/net/db_service.h"

class ServerTest : public PlayerTest {
protected:
  ServerTest();
  ~ServerTest() override;

  DBService& Server() { return *DBService::Instance(); }
  void LogIn(const std::string& person);  // logs out who was there before
  bool Authenticate(const std::string& accessToken);
  void PlayWithServer(double seconds);  // real time

  // What the callback is told. Nothing within ten seconds fails the test.
  bool Told(const std::function<void(DoneCallback)>& ask);
  template <class T>
  std::pair<bool, T> Told(const std::function<void(DataCallback<T>)>& ask) {
    std::pair<bool, T> told;
    Told([&](DoneCallback done) {
      ask([&told, done](bool isSuccess, const T& data) {
        told = {isSuccess, data};
        done(isSuccess);
      });
    });
    return told;
  }
  int CountRequests(const std::string& what) const;  // "POST /login/facebook"

  // What the server keeps.
  ServerDatabase& Rows() { return standIn.game.Database(); }
  void ExpireTokens() { Rows().Run("UPDATE sessions SET token = NULL"); }  // as other servers do after a while
  PlayerArenaData ArenaEntryOf(const std::string& playerId);
  void SetArenaPoints(const std::string& playerId, int points);

  StandInServer standIn;
};
