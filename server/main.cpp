// The local game server over a socket, so that several players meet.
//
// One thread serves all connections: none of them costs anything while it is idle or slow. It works in rounds: it reads
// what has arrived, answers all of it in one step, and sends the answers. So the more ask, the less each of them costs.
#include <malloc.h>
#include <microhttpd.h>
#include <netdb.h>
#include <sys/socket.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <list>

#include "engine/base/device_clock.h"
#include "engine/base/program_help.h"
#include "engine/platform/store.h"
#include "local_game_server.h"
#include "page_files.h"
#include "server_limits.h"

namespace {
constexpr char kHelp[] = R"(game_server [PORT [HOST [FILE]]]
Offers the game server to several players. Their games name its address in content/config/game_server.json.
  PORT    8087; 0 takes any free one
  HOST    127.0.0.1, which only this machine reaches; 0.0.0.0 lets all others in
  FILE    where it keeps what it knows; else it does so among the game's data of the user
$FELLMARCH_PAGE is a folder with the game's page: browsers find it at the same address, and play with this server.
$FELLMARCH_OPERATOR, "name: secret", is the header that operators must send. $FELLMARCH_DATE is the date at which its
clock begins, when that shall not be today's.
)";

constexpr unsigned kMostConnections = 1000, kMostAwaited = 900, kIdleSeconds = 60;
constexpr std::size_t kMostBytesArriving = 24 * 1024 * 1024;  // of all bodies together

struct Arriving {
  HttpRequest request;
  bool hasBegun = false;
  int refusal = 0;
  std::optional<HttpAnswer> answer;
};
std::optional<PageFiles> page;         // none: no page is offered
std::vector<MHD_Connection*> awaited;  // who owes the rest of a request, or its beginning; who fell silent first
std::vector<Arriving*> whole;          // what this round answers
std::list<Arriving*> withBodies;       // the oldest first
std::size_t bytesArriving = 0;
volatile std::sig_atomic_t isToEnd = 0;

void Await(MHD_Connection* connection) {
  std::erase(awaited, connection);
  awaited.push_back(connection);
}

// Games keep their connections, and many players may share one address. So nobody is turned away while others just hold
// their places: who has been silent for longest makes room, and connects again when he has something to ask.
void ComeOrGo(void*, MHD_Connection* connection, void**, MHD_ConnectionNotificationCode what) {
  if (what == MHD_CONNECTION_NOTIFY_CLOSED) {
    std::erase(awaited, connection);
    return;
  }
  Await(connection);
  if (awaited.size() <= kMostAwaited) return;
  shutdown(MHD_get_connection_info(awaited[0], MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd, SHUT_RDWR);
  awaited.erase(awaited.begin());
}

void* Begin(void*, const char* target, MHD_Connection*) { return new Arriving{{.address = target}}; }

void Drop(Arriving& arriving) {
  std::erase(whole, &arriving);
  if (arriving.request.body.empty()) return;
  bytesArriving -= arriving.request.body.size();
  std::string().swap(arriving.request.body);
  withBodies.remove(&arriving);
}

void Refuse(Arriving& arriving, int status) {
  arriving.refusal = status;
  Drop(arriving);
}

void End(void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
  const std::unique_ptr<Arriving> arriving(static_cast<Arriving*>(std::exchange(*state, nullptr)));
  if (arriving) Drop(*arriving);
}

void TakeHead(HttpRequest& request, MHD_Connection* connection, const char* method) {
  request.method = method;
  const char* host = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Host");
  const std::string name = host ? host : "";
  request.address = "http://" + name.substr(0, name.find_first_of("/?")) + request.address;
  const auto add = [](void* headers, MHD_ValueKind, const char* header, const char* value) {
    static_cast<HttpFields*>(headers)->emplace_back(header, value ? value : "");
    return MHD_YES;
  };
  MHD_get_connection_values(connection, MHD_HEADER_KIND, add, &request.headers);
}

// What is too much is read to its end and dropped, so that the sender gets to hear why. When memory runs short, the
// body that has taken longest goes: whoever fills it and falls silent must not keep others from saving.
void TakeBody(Arriving& arriving, std::string_view piece) {
  if (arriving.request.body.size() + piece.size() > kMostSaveBytes) Refuse(arriving, 413);
  if (arriving.refusal) return;
  if (arriving.request.body.empty()) withBodies.push_back(&arriving);
  arriving.request.body += piece;
  bytesArriving += piece.size();
  while (bytesArriving > kMostBytesArriving) Refuse(*withBodies.front(), 429);
}

MHD_Result Send(MHD_Connection* connection, HttpAnswer answer) {
  auto body = std::make_unique<std::string>(std::move(answer.body));
  MHD_Response* response = MHD_create_response_from_buffer_with_free_callback_cls(
      body->size(), body->data(), [](void* sent) { delete static_cast<std::string*>(sent); }, body.get());
  if (!response) return MHD_NO;
  static_cast<void>(body.release());
  MHD_add_response_header(response, "Content-Type", "application/json; charset=utf-8");
  const MHD_Result result = MHD_queue_response(connection, unsigned(answer.status), response);
  MHD_destroy_response(response);
  return result;
}

bool IsForPage(std::string_view method, const char* path) {
  return page && (method == "GET" || method == "HEAD") && page->Has(path);
}

// Called for a request's head, for each piece of its body, and at its end in each round until it has an answer.
MHD_Result Step(void*, MHD_Connection* connection, const char* path, const char* method, const char*, const char* piece,
                std::size_t* size, void** state) {
  Arriving& arriving = *static_cast<Arriving*>(*state);
  Await(connection);
  if (!std::exchange(arriving.hasBegun, true))
    TakeHead(arriving.request, connection, method);
  else if (*size > 0)
    TakeBody(arriving, {piece, std::exchange(*size, 0)});
  else if (arriving.refusal)
    return Send(connection, LocalGameServer::Refusal(arriving.refusal, "too much was sent"));
  else if (IsForPage(method, path))
    return page->Send(connection, path);
  else if (arriving.answer)
    return Send(connection, std::move(*arriving.answer));
  else {
    std::erase(awaited, connection);  // now he waits for us
    if (std::ranges::find(whole, &arriving) == whole.end()) whole.push_back(&arriving);
  }
  return MHD_YES;
}

void AnswerRound(LocalGameServer& server) {
  std::vector<const HttpRequest*> requests;
  for (const Arriving* arriving : whole) requests.push_back(&arriving->request);
  std::vector<HttpAnswer> answers = server.Answer(requests);
  for (std::size_t i = 0; i < whole.size(); ++i) whole[i]->answer = std::move(answers[i]);
  whole.clear();
}

MHD_Daemon* Listen(const std::string& host, const std::string& port) {
  const addrinfo wanted{.ai_flags = AI_NUMERICSERV, .ai_family = AF_INET, .ai_socktype = SOCK_STREAM};
  addrinfo* found = nullptr;
  if (getaddrinfo(host.c_str(), port.c_str(), &wanted, &found) != 0) return nullptr;
  MHD_Daemon* sockets =
      MHD_start_daemon(MHD_USE_EPOLL, 0, nullptr, nullptr, Step, nullptr, MHD_OPTION_SOCK_ADDR, found->ai_addr,
                       MHD_OPTION_URI_LOG_CALLBACK, Begin, nullptr, MHD_OPTION_NOTIFY_COMPLETED, End, nullptr,
                       MHD_OPTION_NOTIFY_CONNECTION, ComeOrGo, nullptr, MHD_OPTION_CONNECTION_LIMIT, kMostConnections,
                       MHD_OPTION_CONNECTION_TIMEOUT, kIdleSeconds, MHD_OPTION_CONNECTION_MEMORY_LIMIT,
                       std::size_t(16 * 1024), MHD_OPTION_END);
  freeaddrinfo(found);
  return sockets;
}
}  // namespace

int main(int count, char** arguments) try {
  if (AsksForHelp(count, arguments, kHelp)) return 0;
  const std::string port = count > 1 ? arguments[1] : "8087", host = count > 2 ? arguments[2] : "127.0.0.1";
  // The memory of sent answers stays for the next ones: getting it anew from the system costs ten times a leaderboard.
  mallopt(M_TRIM_THRESHOLD, 32 << 20);
  mallopt(M_MMAP_THRESHOLD, 2 << 20);
  LocalGameServer server(count > 3 ? std::filesystem::path(arguments[3]) : PlayerFolder() / "shared_game_server.db");
  if (const char* header = std::getenv("FELLMARCH_OPERATOR")) server.operatorHeader = header;
  if (const char* date = std::getenv("FELLMARCH_DATE"))
    server.clock = [start = ParseDateTime(date).value()] { return start + DeviceUptime(); };
  if (const char* folder = std::getenv("FELLMARCH_PAGE")) page.emplace(folder);
  const std::unique_ptr<MHD_Daemon, void (*)(MHD_Daemon*)> sockets(Listen(host, port), MHD_stop_daemon);
  if (!sockets) throw std::runtime_error("can't listen at " + host + ":" + port + ": is the port taken?");
  server.Database();

  std::printf("The game server listens at http://%s:%d\n", host.c_str(),
              MHD_get_daemon_info(sockets.get(), MHD_DAEMON_INFO_BIND_PORT)->port);
  std::fflush(stdout);
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isToEnd = 1; });
  while (!isToEnd) {
    MHD_run_wait(sockets.get(), 200);
    if (!whole.empty()) AnswerRound(server);
  }
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
