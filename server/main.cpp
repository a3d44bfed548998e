// game_server [PORT [HOST]]: the local game server over a socket, so that several players meet. Their games name it in
// content/config/game_server.json. Only this machine reaches it unless another host is named.
// $FELLMARCH_OPERATOR, "name: secret", is the header that operators must send (tools/operator.cpp).
#include <httplib.h>

#include <cstdio>
#include <mutex>

#include "local_game_server.h"

int main(int count, char** arguments) {
  const int port = count > 1 ? std::atoi(arguments[1]) : 8087;
  const std::string host = count > 2 ? arguments[2] : "127.0.0.1";
  LocalGameServer server("build/game_server.db");
  if (const char* header = std::getenv("FELLMARCH_OPERATOR")) server.operatorHeader = header;
  std::mutex one;  // sockets have threads, the server has none
  httplib::Server sockets;
  const auto answer = [&](const httplib::Request& asked, httplib::Response& response) {
    HttpRequest request{.method = asked.method, .address = "http://" + asked.get_header_value("Host") + asked.target};
    for (const auto& [name, value] : asked.headers) request.headers.emplace_back(name, value);
    request.body = asked.body;
    const std::scoped_lock lock(one);
    const HttpAnswer told = server.Answer(request);
    response.status = told.status;
    response.set_content(told.body, "application/json; charset=utf-8");
  };
  sockets.Get(".*", answer).Post(".*", answer).Put(".*", answer);
  std::printf("The game server listens at http://%s:%d\n", host.c_str(), port);
  std::fflush(stdout);
  if (sockets.listen(host, port)) return 0;
  std::fprintf(stderr, "can't listen at %s:%d: is the port taken?\n", host.c_str(), port);
  return 1;
}
