// The game server over 127.0.0.1, with few players and with very many; and inside the game.
#include <arpa/inet.h>
#include <sched.h>
#include <sys/epoll.h>
#include <unistd.h>

#include <algorithm>
#include <deque>

#include "../../server/local_game_server.h"
#include "../server_process.h"
#include "bench.h"
#include "core/ids/heroes.h"
#include "data/modes/chat_message.h"
#include "data/modes/player_arena_data.h"
#include "data/modes/season.h"
#include "data/static_game_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_part.h"
#include "engine/base/json_text.h"
#include "startup/outside/account_code.h"

namespace {
struct ServerQuestion {
  std::string name, method, path, body;
};

std::string SmallSave(int number) {
  return Format(R"({"profile":{"userName":"Player{0}","exp":5400,"copiesOnTheirWay":[1]},"filler":"{1}"})", number,
                std::string(800, 'x'));
}
std::string ArenaPlace(int league = 12) { return Format("{0}/league-{1}", arenaSeasons.KeyAt(DeviceNow()), league); }

std::string ArenaProfile(int number) {
  PlayerArenaData player{.nickName = Format("Player{0}", number), .level = 30, .point = 800 + number * 7919 % 1400};
  for (int slot = 0; slot < 6; ++slot) player.heroes.push_back({.id = HeroID::MINA, .level = 60, .index = slot});
  return ToText(player);
}

std::string TokenIn(const std::string& login) {
  return FromText<std::string>(FromText<Dictionary<JsonPart>>(login).at("token").text);
}

class OwnCaller {
public:
  OwnCaller(LocalGameServer& server, int number) : server(server) {
    token = TokenIn(Ask({"", "POST", "/login/facebook", "access_token=" + AccountCodeOf(std::to_string(number))}));
  }
  std::string Ask(const ServerQuestion& question) {
    const HttpAnswer answer = server.Answer({.method = question.method,
                                             .address = "own://server" + question.path,
                                             .headers = {{"Authorization", "Bearer " + token}},
                                             .body = question.body});
    if (answer.status != 200) throw std::runtime_error(question.path + " " + answer.body);
    return answer.body;
  }

private:
  LocalGameServer& server;
  std::string token;
};

// Keeps its connection. It speaks by itself: a library's client would cost more than what is measured.
class SocketCaller {
public:
  SocketCaller(const std::string& address, int number) {
    const auto port = std::uint16_t(std::stoi(address.substr(address.rfind(':') + 1)));
    const sockaddr_in to{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    if (connect(line, reinterpret_cast<const sockaddr*>(&to), sizeof to) != 0)
      throw std::runtime_error("no connection");
    token = TokenIn(Ask({"", "POST", "/login/facebook", "access_token=" + AccountCodeOf(std::to_string(number))}));
  }
  SocketCaller(const SocketCaller&) = delete;
  ~SocketCaller() { close(line); }

  void Send(const ServerQuestion& question) {
    const std::string request =
        question.method + " " + question.path + " HTTP/1.1\r\nHost: bench\r\n" + "Authorization: Bearer " + token +
        "\r\nContent-Length: " + std::to_string(question.body.size()) + "\r\n\r\n" + question.body;
    heard.clear();
    missing = 0;
    if (send(line, request.data(), request.size(), MSG_NOSIGNAL) < 0) throw std::runtime_error("the connection broke");
  }
  bool Hear() {  // waits for the next piece; true: the answer is whole
    static char piece[1 << 17];
    const ssize_t size = read(line, piece, sizeof piece);
    if (size <= 0) throw std::runtime_error("the connection broke");
    heard.append(piece, std::min(std::size_t(size), kMostKept - heard.size()));
    if (missing > 0) return (missing -= size) <= 0;
    const std::string_view lengthIs = "Content-Length: ";
    const std::size_t headEnd = heard.find("\r\n\r\n");  // a head is sent in one piece
    if (headEnd == heard.npos || !heard.starts_with("HTTP/1.1 200")) throw std::runtime_error(heard);
    bodyStart = headEnd + 4;
    missing =
        std::int64_t(bodyStart) + std::strtol(&heard.at(heard.find(lengthIs) + lengthIs.size()), nullptr, 10) - size;
    return missing <= 0;
  }
  std::string Ask(const ServerQuestion& question) {
    Send(question);
    while (!Hear()) continue;
    return heard.substr(bodyStart);
  }

  const int line = socket(AF_INET, SOCK_STREAM, 0);
  std::int64_t answers = 0;

private:
  static constexpr std::size_t kMostKept = 1024;  // of an answer: only a login is read, of others the bytes are counted
  std::string token, heard;
  std::size_t bodyStart = 0;
  std::int64_t missing = 0;  // bytes
};

// All have a save and are in one league. Nine of ten are in guilds of thirty, whose leaders have said something.
void FillServer(const std::filesystem::path& file, int players) {
  constexpr int kGuildOf = 30, kMostInGuilds = 90'000;
  LocalGameServer server(file);
  std::string guildId;
  for (int number = 0; number < players; ++number) {
    OwnCaller player(server, number);
    player.Ask({"", "POST", "/users", SmallSave(number)});
    player.Ask({"", "POST", "/v2/arenas/" + ArenaPlace(), ArenaProfile(number)});
    if (number >= kMostInGuilds) continue;
    if (number % kGuildOf != 0) {
      player.Ask({"", "POST", "/guilds/request-join", "guildId=" + guildId});
      continue;
    }
    const std::string name = Format("Company{0}_", number / kGuildOf);
    player.Ask({"", "POST", "/guilds/create", "logoId=1&isAutoAccept=true&name=" + name});
    guildId = FromText<std::string>(FromText<Dictionary<JsonPart>>(player.Ask({"", "GET", "/guilds"})).at("id").text);
    for (const std::string& room : {std::string("world"), "guild-" + name})
      player.Ask({"", "POST", "/chat/" + room, ToText(ChatMessage{.content = "Good morning"})});
  }
}

std::vector<ServerQuestion> MainQuestions() {
  return {{"time", "GET", "/time"},
          {"save", "POST", "/users", SmallSave(0)},
          {"leaderboard", "GET", "/leaderboard/arenas/" + ArenaPlace() + "?limit=50"},
          {"opponents", "GET", "/v2/arenas/opponents/" + ArenaPlace()}};
}
std::vector<ServerQuestion> CommonQuestions() {
  std::vector<ServerQuestion> questions = MainQuestions();
  questions.push_back({"chat news", "GET", "/chat/world?limit=50&after=1000000"});
  questions.push_back({"top guilds", "GET", "/guilds/top"});
  questions.push_back({"guild search", "GET", "/guilds/search?q=pany1_"});
  return questions;
}

// In turn and on one processor, so that whatever else the machine does hits both alike: waking another processor can
// cost more than a request.
void CompareServers(const ServerProcess& few, const ServerProcess& many) {
  const auto runOn = [&](const cpu_set_t& processors) {
    for (const int process : {0, few.Id(), many.Id()}) sched_setaffinity(process, sizeof processors, &processors);
  };
  cpu_set_t all{}, one{};
  sched_getaffinity(0, sizeof all, &all);
  CPU_SET(sched_getcpu(), &one);
  runOn(one);
  SocketCaller callers[] = {{few.address, 0}, {many.address, 0}};
  for (const ServerQuestion& question : CommonQuestions()) {
    std::vector<double> times[2];
    for (int run = 0; run < 600; ++run)
      times[run % 2].push_back(ClockMilliseconds([&] { callers[run % 2].Ask(question); }));
    Print(question.name + ", 100 players", Median(times[0]), "ms");
    Print(question.name + ", 100,000 players", Median(times[1]), "ms", {.atMost = 2 * Median(times[0])});
  }
  runOn(all);
}

// Clients that keep their connections, each asking again as soon as he has his answer. All speak from one thread: with
// one for each, they would take the processor from the server.
class CrowdOfCallers {
public:
  CrowdOfCallers(const ServerProcess& server, int clients) {
    for (int number = 0; number < clients; ++number) {
      SocketCaller& caller = callers.emplace_back(server.address, number);
      epoll_event answered{.events = EPOLLIN, .data = {.ptr = &caller}};
      epoll_ctl(lines, EPOLL_CTL_ADD, caller.line, &answered);
      for (const ServerQuestion& question : questions) caller.Ask(question);  // his first ones cost more
    }
  }
  ~CrowdOfCallers() { close(lines); }

  double RequestsPerSecond() {
    constexpr std::int64_t kRequests = 800;
    const double milliseconds = ClockMilliseconds([&] {
      std::int64_t asked = 0, answered = 0;
      const auto ask = [&](SocketCaller& caller) { caller.Send(questions[std::size_t(asked++) % questions.size()]); };
      for (SocketCaller& caller : callers) ask(caller);
      while (answered < kRequests) {
        epoll_event ready[64];
        const int count = epoll_wait(lines, ready, std::size(ready), 5000);
        if (count <= 0) throw std::runtime_error("a client got no answer");
        for (int i = 0; i < count; ++i) {
          SocketCaller& caller = *static_cast<SocketCaller*>(ready[i].data.ptr);
          if (!caller.Hear()) continue;
          ++caller.answers, ++answered;
          if (asked < kRequests) ask(caller);
        }
      }
    });
    seconds += milliseconds / 1000;
    return kRequests * 1000 / milliseconds;
  }
  double FewestPerSecond() const {
    return double(std::ranges::min_element(callers, {}, &SocketCaller::answers)->answers) / seconds;
  }

private:
  const std::vector<ServerQuestion> questions = MainQuestions();
  std::deque<SocketCaller> callers;
  const int lines = epoll_create1(0);  // poll() would cost the clients more, the more they are
  double seconds = 0;
};

// Short rounds in turn, so that both crowds meet the same machine.
void CompareCrowds(const ServerProcess& server) {
  CrowdOfCallers few(server, 8), many(server, 64);
  std::vector<double> ofFew, ofMany, shares;
  for (int round = 0; round < 101; ++round) {
    ofFew.push_back(few.RequestsPerSecond());
    ofMany.push_back(many.RequestsPerSecond());
    shares.push_back(ofMany.back() / ofFew.back());
  }
  Print("8 clients", Median(ofFew), "requests/s");
  Print("64 clients", Median(ofMany), "requests/s");
  Print("64 clients beside 8", 100 * Median(shares), "%", {.atLeast = 100});
  Print("the least served of the 64", many.FewestPerSecond(), "requests/s", {.atLeast = 10});
}

// Each the first of its kind, when the made-up players have most to catch up with; and again after some days away.
void MeasureOwnServer(const std::filesystem::path& folder) {
  std::vector<ServerQuestion> questions = {
      {"", "POST", "/users",
       Format(R"({"profile":{"userName":"Ada","copiesOnTheirWay":[1]},"all":{0}})", ToText(std::vector(15'000, 123)))},
      {"", "GET", "/guilds/random"},
      {"", "GET", "/guilds"},
      {"", "GET", "/chat/world?limit=50&after=0"},
      {"", "GET", "/chat/recruitment?limit=100&after=0"},
      {"", "GET", "/chat/guild-Red_Kites?limit=100&after=0"},
      {"", "GET", "/v2/giftcode/welcome"},
      {"", "GET", Format("/v2/leaderboard/worldboss/{0}/league-13?limit=50", worldBossSeasons.KeyAt(DeviceNow()))}};
  for (ServerQuestion& common : CommonQuestions()) questions.push_back(std::move(common));
  questions.push_back({"", "POST", "/v2/arenas/" + ArenaPlace(), ArenaProfile(0)});

  StaticGameData::Load();  // as the game has by then
  std::vector<std::vector<double>> times(2 * questions.size());
  for (int run = 0; run < 5; ++run) {
    LocalGameServer server(folder / Format("own{0}.db", run));
    DateTime now = DeviceNow().StartOfWeek();
    server.clock = [&] { return now; };
    OwnCaller player(server, 0);
    for (std::size_t i = 0; i < times.size(); ++i) {
      if (i == 2) player.Ask({"", "POST", "/guilds/request-join", "guildId=guild-of-the-fell-5"});
      if (i == questions.size()) now = now.AddDays(6);
      times[i].push_back(Milliseconds([&] { player.Ask(questions[i % questions.size()]); }));
    }
  }
  const auto slowest = std::ranges::max_element(times, {}, [](const std::vector<double>& one) { return Median(one); });
  Print("in the game, the slowest request", Median(*slowest), "ms", {.atMost = 5});
  std::printf("    which is %s\n", questions[std::size_t(slowest - times.begin()) % questions.size()].path.c_str());
}

double Start(const std::filesystem::path& file) {
  const ServerProcess server(file);
  SocketCaller(server.address, 0);
  return server.Milliseconds();
}

const Measurement kServer("server", [](const Words& words) {  // "own": only inside the game
  const BenchFolder folder("server");
  MeasureOwnServer(folder.path);
  if (words.empty()) {
    const auto fileOfFew = folder.path / "few.db", fileOfMany = folder.path / "many.db";
    FillServer(fileOfFew, 100);
    FillServer(fileOfMany, 100'000);
    Print("start with 100,000 players", Median(5, [&] { return Start(fileOfMany); }), "ms", {.atMost = 2000});
    const ServerProcess few(fileOfFew), many(fileOfMany);
    CompareServers(few, many);
    CompareCrowds(many);
    Print("the server's memory", many.MostMegabytes(), "MB", {.atMost = 100});
  }
});
}  // namespace
