// Beside the game means in a worker: a second copy of the program, which never begins the game.
#include "engine/platform/beside.h"

#include <emscripten.h>

#include <algorithm>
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

std::vector<BesideRun::State*> waiting;
BesideRun::State* atWork = nullptr;
bool isBusy = false;  // also with what nobody wants any more
double asked = 0;     // real time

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
    if (atWork == this) atWork = nullptr;
  }
};

namespace {
void AskForNext() {
  if (isBusy || waiting.empty() || !HasWorker()) return;
  const auto isSoon = [](const BesideRun::State* state) { return state->kind.haste == Haste::SOON; };
  const auto first = std::ranges::find_if(waiting, isSoon);
  const auto next = first == waiting.end() ? waiting.begin() : first;
  atWork = *next;
  waiting.erase(next);
  isBusy = true;
  asked = Time::real;
  AskWorker(atWork->kind.name.c_str(), atWork->order.c_str());
}
}  // namespace

// ---- called by the page
extern "C" EMSCRIPTEN_KEEPALIVE void* RoomForMade(std::size_t bytes) {  // none when nobody wants it any more
  if (!atWork) return nullptr;
  atWork->work = atWork->kind.Unmade();
  return atWork->work->Room(bytes);
}
extern "C" EMSCRIPTEN_KEEPALIVE void WorkerIsFree() {  // whenever it has ended something, or is gone
  if (atWork) atWork->isOver = true;
  atWork = nullptr;
  isBusy = false;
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

bool BesideRun::IsReady() const {
  constexpr double kPatience = 30;  // seconds; a phone that needs memory may end the worker without a word
  if (isBusy && HasWorker() && Time::Reached(Time::real, asked + kPatience)) EndWorker();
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
