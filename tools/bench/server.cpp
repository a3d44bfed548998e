// The game server over 127.0.0.1, with few players and with very many; and inside the game.
#include <arpa/inet.h>
#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <deque>

#include "../../server/local_game_server.h"
#include "../server_process.h"
#include "bench.h"
#include "data/modes/chat_message.h"
#include "data/modes/player_arena_data.h"
#include "data/modes/season.h"
#include "data/static_game_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_part.h"
#include "engine/base/json_text.h"

namespace {
struct ServerQuestion {
  std::string name, method, path, body;
};

std::string SmallSave(int number) {
  return Format(R"({"profile":{"userName":"Player{0}","exp":5400},"filler":"{1}"})", number, std::string(800, 'x'));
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
    token = TokenIn(Ask({"", "POST", "/login/facebook", Format("access_token=p{0}", number)}));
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
    token = TokenIn(Ask({"", "POST", "/login/facebook", Format("access_token=p{0}", number)}));
  }
  SocketCaller(const SocketCaller&) = delete;
  ~SocketCaller() { close(line); }

  void Send(const ServerQuestion& question) {
    const std::string request =
        question.method + " " + question.path + " HTTP/1.1\r\nHost: bench\r\n" + "Authorization: Bearer " + token +
        "\r\nContent-Length: " + std::to_string(question.body.size()) + "\r\n\r\n" + question.body;
    heard.clear();
    if (send(line, request.data(), request.size(), MSG_NOSIGNAL) < 0) throw std::runtime_error("the connection broke");
  }
  bool Hear() {  // waits for the next piece; true: the answer is whole
    static char piece[1 << 17];
    const ssize_t size = read(line, piece, sizeof piece);
    if (size <= 0) throw std::runtime_error("the connection broke");
    heard.append(piece, std::size_t(size));
    const std::string_view lengthIs = "Content-Length: ";
    const std::size_t headEnd = heard.find("\r\n\r\n");
    if (headEnd == heard.npos) return false;
    if (!heard.starts_with("HTTP/1.1 200")) throw std::runtime_error(heard);
    bodyStart = headEnd + 4;
    return heard.size() >= bodyStart + std::strtoul(&heard.at(heard.find(lengthIs) + lengthIs.size()), nullptr, 10);
  }
  std::string Ask(const ServerQuestion& question) {
    Send(question);
    while (!Hear()) continue;
    return heard.substr(bodyStart);
  }

  const int line = socket(AF_INET, SOCK_STREAM, 0);
  long answers = 0;

private:
  std::string token, heard;
  std::size_t bodyStart = 0;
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

std::vector<ServerQuestion> CommonQuestions() {
  return {{"time", "GET", "/time"},
          {"save", "POST", "/users", SmallSave(0)},
          {"leaderboard", "GET", "/leaderboard/arenas/" + ArenaPlace() + "?limit=50"},
          {"opponents", "GET", "/v2/arenas/opponents/" + ArenaPlace()},
          {"chat news", "GET", "/chat/world?limit=50&after=1000000"},
          {"top guilds", "GET", "/guilds/top"},
          {"guild search", "GET", "/guilds/search?q=pany1_"}};
}

// In turn, so that whatever else the machine does hits both alike.
void CompareServers(const ServerProcess& few, const ServerProcess& many) {
  SocketCaller callers[] = {{few.address, 0}, {many.address, 0}};
  for (const ServerQuestion& question : CommonQuestions()) {
    std::vector<double> times[2];
    for (int run = 0; run < 600; ++run) times[run % 2].push_back(Milliseconds([&] { callers[run % 2].Ask(question); }));
    Print(question.name + ", 100 players", Median(times[0]), "ms");
    Print(question.name + ", 100,000 players", Median(times[1]), "ms", {.atMost = 2 * Median(times[0])});
  }
}

struct Crowd {
  double requests = 0, fewestOfOne = 0;  // a second
};
// All from one thread: with one for each, the clients would take the processor from the server.
Crowd AskTogether(const ServerProcess& server, int clients) {
  constexpr long kRequests = 5000;
  const std::vector<ServerQuestion> questions = CommonQuestions();
  std::deque<SocketCaller> callers;
  std::vector<pollfd> lines;
  for (int number = 0; number < clients; ++number)
    lines.push_back({.fd = callers.emplace_back(server.address, number).line, .events = POLLIN});
  const double milliseconds = Milliseconds([&] {
    long asked = 0, answered = 0;
    const auto ask = [&](SocketCaller& caller) { caller.Send(questions[std::size_t(asked++) % questions.size()]); };
    for (SocketCaller& caller : callers) ask(caller);
    while (answered < kRequests) {
      if (poll(lines.data(), lines.size(), 5000) <= 0) throw std::runtime_error("a client got no answer");
      for (std::size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i].revents || !callers[i].Hear()) continue;
        ++callers[i].answers, ++answered;
        if (asked < kRequests) ask(callers[i]);
      }
    }
  });
  const long fewest = std::ranges::min_element(callers, {}, &SocketCaller::answers)->answers;
  return {kRequests * 1000 / milliseconds, double(fewest) * 1000 / milliseconds};
}

void CompareCrowds(const ServerProcess& server) {
  std::vector<double> ofFew, ofMany, fewest;
  for (int run = 0; run < 5; ++run) {
    ofFew.push_back(AskTogether(server, 8).requests);
    const Crowd many = AskTogether(server, 64);
    ofMany.push_back(many.requests);
    fewest.push_back(many.fewestOfOne);
  }
  Print("8 clients", Median(ofFew), "requests/s");
  Print("64 clients", Median(ofMany), "requests/s", {.atLeast = Median(ofFew)});
  Print("the least served of the 64", std::ranges::min(fewest), "requests/s", {.atLeast = 10});
}

// Each the first of its kind, when the made-up players have most to catch up with; and again after some days away.
void MeasureOwnServer(const std::filesystem::path& folder) {
  std::vector<ServerQuestion> questions = {
      {"", "POST", "/users", Format(R"({"profile":{"userName":"Ada"},"all":{0}})", ToText(std::vector(15'000, 123)))},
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

const Measurement kServer("server", [](const Words& words) {  // "own": only inside the game
  const auto folder = std::filesystem::temp_directory_path() / "fellmarch_bench_server";
  std::filesystem::remove_all(folder);
  MeasureOwnServer(folder);
  if (words.empty()) {
    FillServer(folder / "few.db", 100);
    FillServer(folder / "many.db", 100'000);
    const ServerProcess few(folder / "few.db");
    std::optional<ServerProcess> many;
    Print("start with 100,000 players",
          Milliseconds([&] { SocketCaller(many.emplace(folder / "many.db").address, 0); }), "ms", {.atMost = 1000});
    CompareServers(few, *many);
    CompareCrowds(*many);
    Print("the server's memory", many->MostMegabytes(), "MB", {.atMost = 100});
  }
  std::filesystem::remove_all(folder);
});
}  // namespace
