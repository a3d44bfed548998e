// The program of ./serve, as it is reached over 127.0.0.1.
#include <arpa/inet.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "../server/own_server.h"
#include "../tools/server_process.h"
#include "engine/platform/http.h"
#include "player_fixture.h"
#include "startup/net/db_service.h"
#include "startup/outside/account_code.h"

namespace {
// Each test gets a server process of its own on folder/server.db and reaches it in two ways. Ask
// and LogIn go through the game's own HTTP layer and carry the token. Visit and Connect write raw
// bytes to sockets, so they can send half a request or see the exact head of an answer.
class ServerSocket : public PlayerTest {
protected:
  // Sends the request with the current token, then steps the HTTP layer until the callback has
  // filled told. The callback holds told by reference, so the loop must not be left before the
  // answer is there.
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
  // Cuts the token out of the answer: from {"token":"abc"} it keeps abc. The code goes into the
  // form body as it is, so a caller can append further fields to it. The token then serves each
  // later Ask until the next LogIn.
  void LogIn(const std::string& code = AccountCodeOf("ada")) {
    const std::string login = Ask("POST", "/login/facebook", "access_token=" + code).body, name = R"("token":")";
    token = login.substr(login.find(name) + name.size());
    token.resize(token.find('"'));
  }
  // What a browser hears, with the head. It hangs up then.
  std::string Visit(const std::string& path, const std::string& headers = "", const std::string& method = "GET") {
    // "Connection: close" is what ends the loop below, since read returns 0 only once the server
    // has closed its side. Lines in headers must each end in \r\n, because the last \r\n here
    // makes the blank line that closes the head.
    Connect(1, method + " " + path + " HTTP/1.1\r\nHost: x\r\nConnection: close\r\n" + headers + "\r\n");
    std::string heard;
    char piece[1 << 16];
    for (ssize_t size; (size = read(silent.back(), piece, sizeof piece)) > 0;) heard.append(piece, std::size_t(size));
    return heard;
  }
  void OfferPage(const HttpFields& files) {
    const std::filesystem::path page = folder / "page";
    for (const auto& [name, content] : files) {
      create_directories((page / name).parent_path());
      std::ofstream(page / name) << content;
    }
    // The new process inherits the variable, so it has to be set before emplace, and the files
    // have to be written before that. It is taken away again so that a server started later offers
    // no page by accident.
    setenv("FELLMARCH_PAGE", page.c_str(), 1);
    server.emplace(folder / "server.db");
    unsetenv("FELLMARCH_PAGE");
  }
  int Port() const { return std::stoi(server->address.substr(server->address.rfind(':') + 1)); }
  // Clients who send this and then fall silent. They hang up at the end.
  void Connect(int count, const std::string& half = "") {
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(std::uint16_t(Port())), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    for (int i = 0; i < count; ++i) {
      // The socket is stored before it is connected, so HangUp closes it even if an assertion
      // below fails. Such a failure leaves Connect only, and the test that called it goes on.
      silent.push_back(socket(AF_INET, SOCK_STREAM, 0));
      ASSERT_EQ(connect(silent.back(), reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
      ASSERT_EQ(write(silent.back(), half.data(), half.size()), ssize_t(half.size()));
    }
  }
  void HangUp() {
    // The list is emptied before the sockets are closed. A test may therefore call HangUp itself,
    // and the call in the destructor closes nothing twice.
    for (const int one : std::exchange(silent, {})) close(one);
  }
  ~ServerSocket() override { HangUp(); }

  std::optional<ServerProcess> server{folder / "server.db"};
  std::string token;
  std::vector<int> silent;
};
}  // namespace

TEST_F(ServerSocket, WhatWasAnsweredOutlivesAKill) {
  const std::string save = R"({"profile":{"userName":"Ada","copiesOnTheirWay":[1]}})";
  LogIn();
  EXPECT_EQ(Ask("POST", "/users", save).status, 200);
  server.emplace(folder / "server.db");
  // The old token means nothing to the new process, while the account and its save are read back
  // from the file.
  EXPECT_EQ(Ask("GET", "/users").status, 403);
  LogIn();
  EXPECT_EQ(Ask("GET", "/users").body, save);
}

TEST_F(ServerSocket, OneCodeIsOneAccountOnAllDevicesAndItsFileTellsNobody) {
  const std::string save = R"({"profile":{"userName":"Ada","copiesOnTheirWay":[1]}})", code = NewAccountCode();
  LogIn(code);
  EXPECT_EQ(Ask("POST", "/users", save).status, 200);
  // The code comes with an encoded blank before it and a second field behind it, and must still
  // lead to the same account.
  LogIn("%20" + code + "&mustExist=true");
  EXPECT_EQ(Ask("GET", "/users").body, save);
  LogIn(NewAccountCode());
  EXPECT_EQ(Ask("GET", "/users").body, "");
  // Looks through whatever lies in the folder, not just server.db, so a copy of the code in a file
  // beside the database would be found too.
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    std::ifstream kept(file.path(), std::ios::binary);
    const std::string all(std::istreambuf_iterator<char>(kept), {});
    EXPECT_EQ(all.find(code), all.npos) << file;
  }
}

TEST_F(ServerSocket, IsFoundByAnAddressWithASlashAtItsEnd) {
  // The transport has to read the real address before the next line replaces it. From then on Ask
  // uses the address that the game itself uses, and the transport must lead it to the process
  // without making "//time" of it.
  SetHttpTransport(std::make_unique<SharedServerTransport>(server->address + "/"));
  server->address = DBService::kOwnServer;
  EXPECT_EQ(Ask("GET", "/time").status, 200);
}

TEST_F(ServerSocket, IsHeldUpNeitherBySilentClientsNorByHugeBodies) {
  // Each client promises 500001 bytes and sends 500000, so the server waits for one last byte from
  // all hundred.
  Connect(100, "POST /users HTTP/1.1\r\nHost: x\r\nContent-Length: 500001\r\n\r\n" + std::string(500'000, ' '));
  LogIn();
  EXPECT_EQ(Ask("POST", "/users", R"({"profile":{"copiesOnTheirWay":[1]}})" + std::string(500'000, ' ')).status, 200);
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

TEST_F(ServerSocket, OffersThePageThatLayInItsFolderAtTheStart) {
  const std::string secret = folder / "secret.txt";
  std::ofstream(secret) << "secret";
  OfferPage({{"index.html", "<html>"},
             {"game.wasm", "plain"},
             {"game.wasm.br", "by brotli"},
             {"game.wasm.gz", "by gzip"},
             {"fonts/asian.otf", "letters"},
             {"server.json", R"({"isHere": false})"}});
  // Written after the server has started, so the 404 for it below shows that the folder is not
  // looked up at each request.
  std::ofstream(folder / "page/late.js") << "late";

  struct Case {
    std::string path, headers, status, type, body;
  };
  // An empty body here means that the body is not compared. A coding with q=0 is refused even
  // though it is named, so "br;q=0, gzip;q=0.5" gets gzip, and "brown" must not pass for "br". The
  // compressed files are not offered under their own names. The ways out of the folder are tried
  // plain, with encoded dots and with encoded slashes.
  for (const Case& tried : std::vector<Case>{
           {"/", "", "200", "text/html", "<html>"},
           {"/index.html?name=x", "", "200", "text/html", "<html>"},
           {"/fonts/asian.otf", "Accept-Encoding: br\r\n", "200", "font/otf", "letters"},
           {"/server.json", "", "200", "application/json", R"({"isHere": true})"},
           {"/game.wasm", "", "200", "application/wasm", "plain"},
           {"/game.wasm", "Accept-Encoding: gzip, deflate, br\r\n", "200", "application/wasm", "by brotli"},
           {"/game.wasm", "Accept-Encoding: br;q=0, gzip;q=0.5\r\n", "200", "application/wasm", "by gzip"},
           {"/game.wasm", "Accept-Encoding: brown, gzip; q=0.0\r\n", "200", "application/wasm", "plain"},
           {"/game.wasm.br", "", "404", "application/json", ""},
           {"/late.js", "", "404", "application/json", ""},
           {"/fonts", "", "404", "application/json", ""},
           {"/../secret.txt", "", "404", "application/json", ""},
           {"/%2e%2e/secret.txt", "", "404", "application/json", ""},
           {"/fonts/..%2f..%2fsecret.txt", "", "404", "application/json", ""},
           {"/" + secret, "", "404", "application/json", ""},
           {"/time", "", "200", "application/json", ""}}) {
    SCOPED_TRACE(tried.path + " " + tried.headers);
    const std::string heard = Visit(tried.path, tried.headers);
    EXPECT_TRUE(heard.starts_with("HTTP/1.1 " + tried.status)) << heard;
    EXPECT_TRUE(heard.find("\r\nContent-Type: " + tried.type) != heard.npos) << heard;
    EXPECT_TRUE(heard.ends_with("\r\n\r\n" + tried.body) || tried.body.empty()) << heard;
  }
}

TEST_F(ServerSocket, SendsAPagesFileAgainOnlyIfItHasChanged) {
  OfferPage({{"index.html", "old"}});
  const auto tagOf = [](const std::string& heard) {
    const std::size_t start = heard.find("ETag: ") + 6;
    return heard.substr(start, heard.find('\r', start) - start);
  };
  const std::string tag = tagOf(Visit("/"));
  // The tag must be found in a list and behind the weak mark W/ as well. A 304 ends with its head,
  // hence the check for the blank line at the end.
  const std::string again = Visit("/", "If-None-Match: \"other\", W/" + tag + "\r\n");
  EXPECT_TRUE(again.starts_with("HTTP/1.1 304") && again.ends_with("\r\n\r\n")) << again;
  const std::string head = Visit("/", "", "HEAD");
  EXPECT_TRUE(head.find("Content-Length: 3\r\n") != head.npos && head.ends_with("\r\n\r\n")) << head;
  // "new" is as long as "old", so the size alone cannot tell the two apart and the tag has to.
  OfferPage({{"index.html", "new"}});
  EXPECT_TRUE(Visit("/", "If-None-Match: " + tag + "\r\n").ends_with("new"));
}

TEST_F(ServerSocket, SlowPhonesThatFetchThePageHoldUpNobody) {
  const std::string program(20'000'000, 'x');  // more than the system itself takes off our hands
  OfferPage({{"index.html", ""}, {"game.wasm", program}});
  // These clients never read, so what the server sends them piles up until it can write no more.
  Connect(50, "GET /game.wasm HTTP/1.1\r\nHost: x\r\n\r\n");
  EXPECT_EQ(Ask("GET", "/time").status, 200);
  EXPECT_TRUE(Visit("/game.wasm").ends_with("\r\n\r\n" + program));
  // A copy for each of the 50 would take 50 x 20 MB = 1000 MB, far above this limit.
  EXPECT_LT(server->MostMegabytes(), 400);  // they share one copy
}
