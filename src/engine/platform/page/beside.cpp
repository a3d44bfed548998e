// Beside the game means in a worker: a second copy of the program, which never begins the game.
#include "engine/platform/beside.h"

#include <emscripten.h>

#include <algorithm>
#include <deque>
#include <map>
#include <vector>

#include "engine/base/log.h"
#include "engine/objects/clock.h"

extern "C" {  // library.js
bool HasWorker();
void AskWorker(const char* kind, const char* order);
void EndWorker();
}

namespace {
std::map<std::string, const BesideKind*>& Kinds() {
  static auto& kinds = *new std::map<std::string, const BesideKind*>;
  return kinds;
}

// So many orders lie with the worker at once: it goes on with the next one while the game is busy with a frame.
constexpr std::size_t kMostAtWork = 8;
std::vector<BesideRun::State*> waiting;
std::deque<BesideRun::State*> atWork;  // in the order in which it makes them; none for what nobody wants any more
double begun = 0;                      // the first of them, in real time

void AskForNext();
}  // namespace

struct BesideRun::State {
  const BesideKind& kind;
  const std::string order;
  std::unique_ptr<BesideWork> work;  // as soon as it has come
  bool isOver = false;               // it has come, or never will

  State(const BesideKind& kind, const std::string& order) : kind(kind), order(order) {
    waiting.push_back(this);
    AskForNext();
  }
  ~State() {
    std::erase(waiting, this);
    std::ranges::replace(atWork, this, nullptr);
  }
};

namespace {
// What can wait goes there alone, or a screen would wait for a piece of music.
void AskForNext() {
  const auto isSoon = [](const BesideRun::State* state) { return state->kind.haste == Haste::SOON; };
  while (HasWorker() && !waiting.empty() && atWork.size() < kMostAtWork) {
    const auto first = std::ranges::find_if(waiting, isSoon);
    if (first == waiting.end() && !atWork.empty()) return;
    const auto next = first == waiting.end() ? waiting.begin() : first;
    if (atWork.empty()) begun = Time::real;
    atWork.push_back(*next);
    waiting.erase(next);
    AskWorker(atWork.back()->kind.name.c_str(), atWork.back()->order.c_str());
  }
}
}  // namespace

// ---- called by the page
extern "C" EMSCRIPTEN_KEEPALIVE void* RoomForMade(std::size_t bytes) {  // none when nobody wants it any more
  if (atWork.empty() || !atWork.front()) return nullptr;
  atWork.front()->work = atWork.front()->kind.Unmade();
  return atWork.front()->work->Room(bytes);
}
// Whenever it has ended something, or is gone with all that it had.
extern "C" EMSCRIPTEN_KEEPALIVE void WorkerIsFree() {
  do {
    if (atWork.empty()) break;
    if (atWork.front()) atWork.front()->isOver = true;
    atWork.pop_front();
  } while (!HasWorker());
  begun = Time::real;
  AskForNext();
}

// ---- called by the worker
extern "C" EMSCRIPTEN_KEEPALIVE const BesideWork* MakeForGame(const char* kind, const char* order) {
  static std::unique_ptr<BesideWork> work;
  work = nullptr;
  Guarded(kind, [&] {
    std::unique_ptr<BesideWork> made = Kinds().at(kind)->Prepare(order);
    made->Make();
    work = std::move(made);
  });
  return work.get();
}
extern "C" EMSCRIPTEN_KEEPALIVE const void* MadeBytes(const BesideWork& work) { return work.Made().first; }
extern "C" EMSCRIPTEN_KEEPALIVE std::size_t MadeSize(const BesideWork& work) { return work.Made().second; }

BesideKind::BesideKind(const std::string& name, Haste haste) : name(name), haste(haste) { Kinds()[name] = this; }

BesideRun::BesideRun() = default;
BesideRun::BesideRun(const BesideKind& kind, const std::string& order) : state(std::make_unique<State>(kind, order)) {}
BesideRun::BesideRun(BesideRun&&) noexcept = default;
BesideRun& BesideRun::operator=(BesideRun&&) noexcept = default;
BesideRun::~BesideRun() = default;

int MostBeside() { return 2 * int(kMostAtWork); }

bool BesideRun::IsReady() const {
  constexpr double kPatience = 30;  // seconds; a phone that needs memory may end the worker without a word
  if (!atWork.empty() && HasWorker() && Time::Reached(Time::real, begun + kPatience)) EndWorker();
  return state && (state->isOver || !HasWorker());
}
void BesideRun::WaitUntil(std::chrono::steady_clock::time_point) const {}

// Whoever can't wait, and whoever the worker has failed, makes it himself.
std::unique_ptr<BesideWork> BesideRun::Take() {
  const std::unique_ptr<State> taken = std::move(state);
  if (taken->work) return std::move(taken->work);
  std::unique_ptr<BesideWork> work = taken->kind.Prepare(taken->order);
  work->Make();
  return work;
}
