// The game server over 127.0.0.1, with few players and with very many; and inside the game.
#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <numeric>
#include <thread>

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

class SocketCaller {  // keeps its connection
public:
  SocketCaller(std::string address, int number) : address(std::move(address)) {
    const std::string token = TokenIn(Ask({"", "POST", "/login/facebook", Format("access_token=p{0}", number)}));
    headers.reset(curl_slist_append(nullptr, ("Authorization: Bearer " + token).c_str()));
    curl_easy_setopt(handle.get(), CURLOPT_HTTPHEADER, headers.get());
  }
  std::string Ask(const ServerQuestion& question) {
    std::string body;
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_URL, (address + question.path).c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPGET, 1L);
    if (question.method == "POST") curl_easy_setopt(curl, CURLOPT_POSTFIELDS, question.body.c_str());
    curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* piece, std::size_t, std::size_t size, void* to) {
          static_cast<std::string*>(to)->append(piece, size);
          return size;
        });
    if (curl_easy_perform(curl) != CURLE_OK) throw std::runtime_error("no answer to " + question.path);
    return body;
  }

private:
  std::string address;
  std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers{nullptr, curl_slist_free_all};
  std::unique_ptr<CURL, void (*)(CURL*)> handle{curl_easy_init(), curl_easy_cleanup};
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
Crowd AskTogether(const ServerProcess& server, int clients) {
  constexpr double kSeconds = 0.5;
  const std::vector<ServerQuestion> questions = CommonQuestions();
  std::vector<SocketCaller> callers;
  callers.reserve(std::size_t(clients));
  for (int number = 0; number < clients; ++number) callers.emplace_back(server.address, number);
  std::vector<long> counts(callers.size());
  std::atomic<bool> isOver = false;
  const double seconds = Milliseconds([&] {
                           std::vector<std::jthread> threads;
                           for (std::size_t i = 0; i < callers.size(); ++i)
                             threads.emplace_back([&, i] {
                               try {
                                 for (; !isOver; ++counts[i])
                                   callers[i].Ask(questions[(i + std::size_t(counts[i])) % questions.size()]);
                               } catch (const std::runtime_error&) {
                                 counts[i] = 0;
                               }
                             });
                           std::this_thread::sleep_for(std::chrono::duration<double>(kSeconds));
                           isOver = true;
                         }) /
                         1000;
  return {double(std::accumulate(counts.begin(), counts.end(), 0L)) / seconds,
          double(std::ranges::min(counts)) / seconds};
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
