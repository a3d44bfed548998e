// The program of ./serve, as it is reached over 127.0.0.1.
#include <arpa/inet.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "../tools/server_process.h"
#include "engine/platform/http.h"
#include "player_fixture.h"

namespace {
class ServerSocket : public PlayerTest {
protected:
  HttpAnswer Ask(const std::string& method, const std::string& path, const std::string& body = "") {
    std::optional<HttpAnswer> told;
    SendHttp({method, server->address + path, {{"Authorization", "Bearer " + token}}, body, 20},
             [&](const HttpAnswer& answer) { told = answer; });
    while (!told) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      StepHttp(0.001f);
    }
    return *told;
  }
  void LogIn() {
    const std::string login = Ask("POST", "/login/facebook", "access_token=ada").body, name = R"("token":")";
    token = login.substr(login.find(name) + name.size());
    token.resize(token.find('"'));
  }
  int Port() const { return std::stoi(server->address.substr(server->address.rfind(':') + 1)); }
  // Clients who send this and then fall silent. They hang up at the end.
  void Connect(int count, const std::string& half = "") {
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(std::uint16_t(Port())), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    for (int i = 0; i < count; ++i) {
      silent.push_back(socket(AF_INET, SOCK_STREAM, 0));
      ASSERT_EQ(connect(silent.back(), reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
      ASSERT_EQ(write(silent.back(), half.data(), half.size()), ssize_t(half.size()));
    }
  }
  void HangUp() {
    for (const int one : std::exchange(silent, {})) close(one);
  }
  ~ServerSocket() override { HangUp(); }

  std::optional<ServerProcess> server{folder / "server.db"};
  std::string token;
  std::vector<int> silent;
};
}  // namespace

TEST_F(ServerSocket, WhatWasAnsweredOutlivesAKill) {
  const std::string save = R"({"profile":{"userName":"Ada"}})";
  LogIn();
  EXPECT_EQ(Ask("POST", "/users", save).status, 200);
  server.emplace(folder / "server.db");
  EXPECT_EQ(Ask("GET", "/users").status, 403);
  LogIn();
  EXPECT_EQ(Ask("GET", "/users").body, save);
}

TEST_F(ServerSocket, IsHeldUpNeitherBySilentClientsNorByHugeBodies) {
  Connect(100, "POST /users HTTP/1.1\r\nHost: x\r\nContent-Length: 500001\r\n\r\n" + std::string(500'000, ' '));
  LogIn();
  EXPECT_EQ(Ask("POST", "/users", R"({"profile":{}})" + std::string(500'000, ' ')).status, 200);
  EXPECT_EQ(Ask("POST", "/users", std::string(5'000'000, '[')).status, 413);
  HangUp();
  EXPECT_EQ(Ask("GET", "/time").status, 200);
}

TEST_F(ServerSocket, HasRoomForWhoAsksHoweverManyJustHoldTheirPlace) {  // all of them behind one address
  LogIn();
  Connect(950);
  EXPECT_EQ(Ask("GET", "/users").status, 200);  // on a connection that had to make room
  SetHttpTransport(nullptr);
  EXPECT_EQ(Ask("GET", "/users").status, 200);
}

TEST_F(ServerSocket, ASecondOneOnItsPortSaysSo) {
  EXPECT_TRUE(ServerProcess(folder / "server.db", Port()).firstLine.ends_with("is the port taken?"));
}
