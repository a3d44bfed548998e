/*
 * Plays one script and keeps the world around the game: the phones' folders, both clocks, the
 * services, the log and the time limit. Play hands each line to Run, whose command sends orders
 * through Ask or Do to the running GameProcess. The game's news come back through Hear, which
 * moves the clocks and notes the first unexpected error, and CheckLog throws it later. What a
 * script sets before the game runs is kept until Start passes it on.
 */
#include "playthrough.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "commands.h"
#include "engine/platform/store.h"

namespace fs = std::filesystem;

namespace {
const DateTime kFirstDay = DateTime(2024, 7, 1);  // when a script doesn't say: a Monday
const fs::path kPictures = "build/pictures";
constexpr double kTimeLimit = 30;     // real seconds, when a script doesn't say
constexpr double kTimeForAsking = 5;  // seconds for a last look at a game that failed

// Time limits are meant for a machine that has nothing else to do: 3 when three programs share each processor.
double HowBusy() {
  // Stays 0 if the load can't be read, which counts as idle. A load of 12 on 4 processors gives 3,
  // and a load of 2 gives 1, never less.
  double running = 0;
  getloadavg(&running, 1);
  return std::max(1., running / std::max(1u, std::thread::hardware_concurrency()));
}

// Memory, where there is such a folder: saves then cost no time.
fs::path MakeFolder() {
  std::error_code error;
  const fs::path memory = "/dev/shm";
  std::string name = (fs::is_directory(memory, error) ? memory : fs::temp_directory_path()) / "fellmarch-XXXXXX";
  // mkdtemp writes the real letters over the X's in name itself.
  if (!mkdtemp(name.data())) throw std::runtime_error("can't make a folder like " + name);
  return name;
}
}  // namespace

fs::path PictureFile(const fs::path& name) {
  // A name may contain folders of its own, such as "failed/shop.png", hence the making of its
  // parent.
  const fs::path file = fs::absolute(kPictures / name);
  fs::create_directories(file.parent_path());
  return file;
}

Playthrough::Playthrough() : deviceClock(kFirstDay), serverClock(kFirstDay), phones(MakeFolder()) {
  TurnTo("tester");
  SetTimeLimit(kTimeLimit);
  // Reads the member at each call, so the server follows every later change. It holds this
  // object's address, which therefore must not change.
  server.game.clock = [this] { return serverClock; };
}

Playthrough::~Playthrough() {
  // The games have to end before their folders go, or they could still write there.
  game.reset();
  otherGames.clear();
  std::error_code ignored;
  fs::remove_all(phones, ignored);
}

bool Playthrough::Play(const fs::path& file) {
  const auto began = std::chrono::steady_clock::now();
  // Until the first line is reached, errors are reported with the name of the script alone.
  std::string place = file.string();
  try {
    for (const ScriptLine& line : ReadScript(file)) {
      place = line.place;
      Run(line);
    }
    if (game) Close();
    // Once more, since closing the game can bring new errors into the log.
    CheckLog();
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - began;
    std::printf("%s: passed, %.1f s played in %.2f s\n", file.c_str(), played, taken.count());
    return true;
  } catch (const WrongScript& error) {
    std::printf("%s: %s\n", place.c_str(), error.what());
  } catch (const GameCrashed& error) {
    std::printf("%s: expected the game to go on, saw %s\n", place.c_str(), error.what());
  } catch (const std::exception& error) {
    std::printf("%s: %s\n", place.c_str(), error.what());
    if (!unexpectedError.empty()) std::printf("the first error in the log: %s\n", unexpectedError.c_str());
    // Only here, because the other two cases are a wrong script and a game that is gone.
    ShowScreen(file);
  }
  return false;
}

void Playthrough::Run(const ScriptLine& line) {
  scriptFolder = line.folder;
  Words words(line.text);
  RunCommand(*this, words);
  CheckLog();
  // Also catches lines that spent their time without asking the game for anything.
  if (TimeLeft() <= 0) FailLate();
}

void Playthrough::CheckLog() const {
  if (!unexpectedError.empty()) throw Unmet("no error", "\"" + unexpectedError + "\" in the log");
}

// In words, and as a picture beside those that scripts ask for.
void Playthrough::ShowScreen(const fs::path& script) {
  if (!game) return;
  try {
    // Goes straight to the game, since Ask would replace this limit with what is left of the
    // script's, perhaps nothing.
    std::printf("%s", game->Do({.task = PlayTask::DESCRIBE, .limit = kTimeForAsking}).text.c_str());
    const fs::path picture = PictureFile("failed" / script.filename().replace_extension("png"));
    game->Do({.task = PlayTask::PICTURE, .text = picture, .limit = kTimeForAsking});
    std::printf("picture: %s\n", fs::relative(picture).c_str());
  } catch (const std::exception& error) {
    std::printf("the screen can't be shown: %s\n", error.what());
  }
}

// ---- the game
void Playthrough::Start(const std::string& scene) {
  // The values are written before the game starts, and the block ends the use of the store here
  // before the game opens it.
  if (!saves.empty()) {
    Store store(folder);
    SaveTogether all(store);
    for (const auto& [key, value] : saves) std::visit([&](const auto& plain) { store.Set(key, plain); }, value);
    saves.clear();
  }
  const GameProcess::World world{.hear = [this](const PlayNews& news) { Hear(news); },
                                 .serve = [this](const PlayRequest& request) { return server.Answer(request); }};
  game = std::make_unique<GameProcess>(folder, folder / "log.txt", world);
  // A new process knows nothing of earlier settings. SetService writes to the very entry being
  // visited, which adds none and leaves the loop valid.
  for (const auto& [name, answer] : services) SetService(name, answer);
  // Sent before START, so that the recording has the beginning too. The exchange empties the name,
  // so a later start doesn't record again.
  if (!recording.empty()) Do({.task = PlayTask::RECORD, .text = std::exchange(recording, "")}, "a recording");
  const PlayOrder start{.task = PlayTask::START, .text = scene, .pixels = screen, .date = deviceClock, .seed = seed};
  Do(start, "the game to start");
}

void Playthrough::Close() {
  // At least a second, even if the script has used up its time.
  game->Close(std::max(1., TimeLeft()));
  game.reset();
}

void Playthrough::Kill() { game.reset(); }

// The game left behind keeps running under its folder's name. For a phone without one, game
// becomes null until Start. The clock is sent again because it may have moved on while the other
// game was parked.
void Playthrough::TurnTo(const std::string& phone) {
  otherGames[folder] = std::move(game);
  folder = phones / phone;
  fs::create_directories(folder);
  game = std::move(otherGames[folder]);
  SetDeviceClock(deviceClock);
}

PlayNews Playthrough::Ask(PlayOrder order) {
  if (!game) throw WrongScript("comes after start");
  order.limit = std::max(0., TimeLeft());
  PlayNews news = game->Do(order);
  // Once the time is up, lateness is the real reason, whatever the game says has failed.
  if (news.kind == PlayNewsKind::FAILED && TimeLeft() <= 0) FailLate();
  return news;
}

// For orders that must succeed. Ask hands a failure back to the caller, while this throws it as an
// Unmet.
PlayNews Playthrough::Do(PlayOrder order, const std::string& expected) {
  PlayNews news = Ask(std::move(order));
  if (news.kind == PlayNewsKind::FAILED) throw Unmet(expected, news.text);
  return news;
}

void Playthrough::Hear(const PlayNews& news) {
  // News of 500 ms moves both clocks by half a second, so a difference that a script has set
  // between them stays.
  const TimeSpan passed = TimeSpan::OfMilliseconds(news.played);
  deviceClock = deviceClock + passed;
  serverClock = serverClock + passed;
  played += passed.TotalSeconds();
  if (news.kind != PlayNewsKind::NOTE && news.kind != PlayNewsKind::ERROR) return;
  log.push_back(news.text);
  // The game goes on without such a routine, but what it was to keep moving stands still. And a change that is not
  // marked is lost when the game is killed before the next whole save.
  const bool isFault = news.kind == PlayNewsKind::ERROR || news.text.starts_with("a hidden object starts no routine") ||
                       news.text.find("has changed unmarked") != news.text.npos;
  if (!isFault || !unexpectedError.empty()) return;
  for (const std::string& allowed : allowedErrors)
    if (news.text.find(allowed) != news.text.npos) return;
  // Only noted, so that the order under way can finish. CheckLog throws it afterwards.
  unexpectedError = news.text;
}

// ---- clocks and values
void Playthrough::SetDeviceClock(DateTime date) {
  deviceClock = date;
  if (game) Do({.task = PlayTask::SET_CLOCK, .date = date}, "the clock to be set");
}

void Playthrough::SetService(const std::string& name, const std::string& answer) {
  services[name] = answer;
  if (game) Do({.task = PlayTask::SET_SERVICE, .text = answer, .service = name}, "the service to be set");
}

// "@gift.json" gives the contents of gift.json in the folder of the script line that is running.
// Other texts are returned as they are.
std::string Playthrough::TextOrFile(const std::string& text) const {
  if (!text.starts_with('@')) return text;
  const fs::path file = scriptFolder / text.substr(1);
  std::ifstream stream(file);
  if (!stream) throw WrongScript("can't read " + file.string());
  return {std::istreambuf_iterator<char>(stream), {}};
}

StoreMap Playthrough::Stored() const { return game ? StoreFile::Read(folder) : saves; }

void Playthrough::SetTimeLimit(double seconds) {
  timeLimit = seconds;
  // 30 seconds on a machine three times too busy become 90. The load is measured just once, here,
  // and the message about lateness still names the 30.
  secondsGiven = seconds * HowBusy();
  limitBegan = std::chrono::steady_clock::now();
}
// Falls below 0 when the time is over, so callers that pass it on raise it to a minimum first.
double Playthrough::TimeLeft() const {
  return secondsGiven - std::chrono::duration<double>(std::chrono::steady_clock::now() - limitBegan).count();
}
void Playthrough::FailLate() const {
  throw Unmet("the script to end", "it play for more than " + std::to_string(int(timeLimit)) + " s");
}
