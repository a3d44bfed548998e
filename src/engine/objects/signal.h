// News for whoever listens: a button's click, a clip's end. The last listener is told first; a listener ends with its
// owner, one that was made in OnEnable ends at OnDisable. Listeners may come, go and destroy things while one is told.
#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/objects/lease.h"

template <class... News>
class Signal {
public:
  using Listener = std::function<void(News...)>;

  void Connect(Component& owner, Listener listener) {
    entries.push_back(std::make_unique<Entry>(Entry{Lease(owner, Lease::DISABLED), std::move(listener)}));
  }
  void operator()(News... news) {
    ++telling;
    for (std::size_t i = entries.size(); i-- > 0;) {
      const Entry& entry = *entries[i];
      if (!entry.lease.Valid()) continue;
      try {
        entry.listener(news...);
      } catch (...) {
        LogCaught("listener of " + entry.lease.OwnerName());
        if (dropsThrowing) entries[i]->lease = {};
      }
    }
    if (--telling == 0) std::erase_if(entries, [](const auto& entry) { return !entry->lease.Valid(); });
  }
  void Clear() {
    for (const auto& entry : entries) entry->lease = {};
    if (telling == 0) entries.clear();
  }
  void DropThrowingListeners() { dropsThrowing = true; }

private:
  struct Entry {
    Lease lease;
    Listener listener;
  };
  std::vector<std::unique_ptr<Entry>> entries;
  int telling = 0;
  bool dropsThrowing = false;
};
