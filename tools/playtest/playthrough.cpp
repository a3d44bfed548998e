#include "playthrough.h"

#include <cstdio>
#include <cstdlib>

#include "commands.h"
#include "engine/platform/store.h"

namespace fs = std::filesystem;

namespace {
const DateTime kFirstDay = DateTime(2024, 7, 1);  // when a script doesn't say: a Monday
constexpr double kTimeForAsking = 5;              // seconds for a last look at a game that failed

// Memory, where there is such a folder: saves then cost no time.
fs::path MakeFolder() {
  std::error_code error;
  const fs::path memory = "/dev/shm";
  std::string name = (fs::is_directory(memory, error) ? memory : fs::temp_directory_path()) / "fellmarch-XXXXXX";
  if (!mkdtemp(name.data())) throw std::runtime_error("can't make a folder like " + name);
  return name;
}
}  // namespace

Playthrough::Playthrough() : deviceClock(kFirstDay), serverClock(kFirstDay), folder(MakeFolder()) {}

Playthrough::~Playthrough() {
  game.reset();
  std::error_code ignored;
  fs::remove_all(folder, ignored);
}

bool Playthrough::Play(const fs::path& file) {
  const auto seconds = [this] {
    char text[100];
    std::snprintf(text, sizeof text, "%.1f s played in %.2f s", played, TimeTaken());
    return std::string(text);
  };
  std::string place = file.string();
  try {
    for (const ScriptLine& line : ReadScript(file)) {
      place = line.place;
      Run(line);
    }
    if (game) Close();
    std::printf("%s: passed, %s\n", file.c_str(), seconds().c_str());
    return true;
  } catch (const WrongScript& error) {
    std::printf("%s: %s\n", place.c_str(), error.what());
  } catch (const GameCrashed& error) {
    std::printf("%s: expected the game to go on, saw %s\n", place.c_str(), error.what());
  } catch (const std::exception& error) {
    std::printf("%s: %s\n", place.c_str(), error.what());
    PrintScreen();
  }
  return false;
}

void Playthrough::Run(const ScriptLine& line) {
  scriptFolder = line.folder;
  Words words(line.text);
  RunCommand(*this, words);
  if (!unexpectedError.empty()) throw Unmet("no error", "\"" + unexpectedError + "\" in the log");
  if (TimeLeft() < 0)
    throw Unmet("the script to end", "it play for more than " + std::to_string(int(timeLimit)) + " s");
}

void Playthrough::PrintScreen() {
  if (!game) return;
  try {
    const PlayNews news = game->Do({.task = PlayTask::DESCRIBE, .limit = kTimeForAsking});
    std::printf("%s", news.text.c_str());
  } catch (const std::exception& error) {
    std::printf("the screen can't be shown: %s\n", error.what());
  }
}

// ---- the game
void Playthrough::Start() {
  if (!saves.empty()) {
    Store store(folder);
    SaveTogether all(store);
    for (const auto& [key, value] : saves) std::visit([&](const auto& plain) { store.Set(key, plain); }, value);
    saves.clear();
  }
  game = std::make_unique<GameProcess>(folder, folder / "log.txt", [this](const PlayNews& news) { Hear(news); });
  Do({.task = PlayTask::START, .pixels = screen, .date = deviceClock, .seed = seed}, "the game to start");
}

void Playthrough::Close() {
  game->Close(std::max(1., TimeLeft()));
  game.reset();
}

void Playthrough::Kill() { game.reset(); }

PlayNews Playthrough::Ask(PlayOrder order) {
  if (!game) throw WrongScript("comes after start");
  order.limit = std::max(0., TimeLeft());
  PlayNews news = game->Do(order);
  if (news.kind == PlayNewsKind::FAILED && TimeLeft() <= 0)
    throw Unmet("the script to end", "it play for more than " + std::to_string(int(timeLimit)) + " s");
  return news;
}

PlayNews Playthrough::Do(PlayOrder order, const std::string& expected) {
  PlayNews news = Ask(std::move(order));
  if (news.kind == PlayNewsKind::FAILED) throw Unmet(expected, news.text);
  return news;
}

void Playthrough::Hear(const PlayNews& news) {
  const TimeSpan passed = TimeSpan::OfMilliseconds(news.played);
  deviceClock = deviceClock + passed;
  serverClock = serverClock + passed;
  played += passed.TotalSeconds();
  if (news.kind != PlayNewsKind::NOTE && news.kind != PlayNewsKind::ERROR) return;
  log.push_back(news.text);
  if (news.kind == PlayNewsKind::NOTE || !unexpectedError.empty()) return;
  for (const std::string& allowed : allowedErrors)
    if (news.text.find(allowed) != news.text.npos) return;
  unexpectedError = news.text;
}

// ---- clocks and values
void Playthrough::SetDeviceClock(DateTime date) {
  deviceClock = date;
  if (game) Do({.task = PlayTask::SET_CLOCK, .date = date}, "the clock to be set");
}

StoreMap Playthrough::Stored() const { return game ? StoreFile::Read(folder) : saves; }

double Playthrough::TimeTaken() const {
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
}
double Playthrough::TimeLeft() const { return timeLimit - TimeTaken(); }
