// News for whoever listens: a button's click, a clip's end. A listener ends with its owner, one that was made in
// OnEnable ends at OnDisable. Listeners may come, go and destroy things while one is told.
#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/objects/lease.h"

enum class Telling { LAST_FIRST, FIRST_FIRST };  // which listener hears it first

template <class... News>
class Signal {
public:
  using Listener = std::function<void(News...)>;
  explicit Signal(Telling telling = Telling::LAST_FIRST) : order(telling) {}

  void Connect(Component& owner, Listener listener) {
    if (entries.size() == entries.capacity()) DropEnded();  // a signal that is never told does not grow either
    entries.push_back(std::make_unique<Entry>(Entry{Lease(owner, Lease::DISABLED), std::move(listener)}));
  }
  void operator()(News... news) {
    ++running;
    for (std::size_t i = 0, count = entries.size(); i < count; ++i)  // those that come now hear the next one
      Tell(*entries[order == Telling::FIRST_FIRST ? i : count - 1 - i], news...);
    --running;
    DropEnded();
  }
  void Clear() {
    for (const auto& entry : entries) entry->lease = {};
    DropEnded();
  }
  void DropThrowingListeners() { dropsThrowing = true; }

private:
  struct Entry {
    Lease lease;
    Listener listener;
  };
  void Tell(Entry& entry, const News&... news) {
    if (!entry.lease.Valid()) return;
    try {
      entry.listener(news...);
    } catch (...) {
      LogCaught("listener of " + entry.lease.OwnerName());
      if (dropsThrowing) entry.lease = {};
    }
  }
  void DropEnded() {
    if (running > 0) return;
    std::erase_if(entries, [](const auto& entry) { return !entry->lease.Valid(); });
  }

  std::vector<std::unique_ptr<Entry>> entries;
  Telling order;
  int running = 0;
  bool dropsThrowing = false;
};
