// News for whoever listens: a button's click, a clip's end. A listener ends with its owner, one that was made in
// OnEnable ends at OnDisable. Listeners may come, go and destroy things while one is told.
#pragma once
#include <algorithm>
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
  bool IsHeard() const {
    return std::any_of(entries.begin(), entries.end(), [](const auto& entry) { return entry->lease.Valid(); });
  }
  // The first of this owner that is the same piece of code; what it has captured doesn't count.
  void Disconnect(const Component& owner, const Listener& listener) {
    for (const auto& entry : entries)
      if (entry->lease.Valid() && entry->lease.Owner() == &owner &&
          entry->listener.target_type() == listener.target_type()) {
        entry->lease = {};
        return DropEnded();
      }
  }
  void Clear() {
    for (const auto& entry : entries) entry->lease = {};
    DropEnded();
  }
  // One that throws is heard no more. `report` is called inside the catch block.
  void DropThrowingListeners(std::function<void(const std::string& owner)> report) { dropped = std::move(report); }
  void DropEnded() {  // those whose owner has gone; a post or a newcomer does the same
    if (running > 0) return;
    std::erase_if(entries, [](const auto& entry) { return !entry->lease.Valid(); });
  }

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
      const std::string owner = entry.lease.OwnerName();
      if (!dropped) return LogCaught("listener of " + owner);
      entry.lease = {};
      dropped(owner);
    }
  }

  std::vector<std::unique_ptr<Entry>> entries;
  Telling order;
  int running = 0;
  std::function<void(const std::string& owner)> dropped;
};
