// Beside the game means in a thread.
#include "engine/platform/beside.h"

#include <future>
#include <utility>

struct BesideRun::State {
  std::future<std::unique_ptr<BesideWork>> work;
};

BesideKind::BesideKind(const std::string& name, Haste haste) : name(name), haste(haste) {}

// These stand here and not in the header because unique_ptr can only delete a State whose
// definition is known.
BesideRun::BesideRun() = default;
BesideRun::BesideRun(const BesideKind& kind, const std::string& order) : state(std::make_unique<State>()) {
  const auto make = [](std::unique_ptr<BesideWork> work) {
    work->Make();
    return work;
  };
  // Prepare runs at once in the calling thread, only Make in the new one. What Make throws waits
  // in the future until Take. The future's destructor blocks until the thread has ended.
  state->work = std::async(std::launch::async, make, kind.Prepare(order));
}
BesideRun::BesideRun(BesideRun&&) noexcept = default;
BesideRun& BesideRun::operator=(BesideRun&&) noexcept = default;
BesideRun::~BesideRun() = default;

int MostBeside() { return 3; }

bool BesideRun::IsReady() const {
  return state && state->work.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
void BesideRun::WaitUntil(std::chrono::steady_clock::time_point end) const { state->work.wait_until(end); }
// Leaves the run as if never begun, since a future gives its result only once.
std::unique_ptr<BesideWork> BesideRun::Take() { return std::exchange(state, nullptr)->work.get(); }
