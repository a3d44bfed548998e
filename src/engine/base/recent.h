// Remembers what was made lately and forgets what nobody asked for again, so that it never holds more than its room.
//   RecentCache<std::string, Picture> pictures(1 << 20);
//   if (const Picture* picture = pictures.Find(name)) ...;  pictures.Add(name, Paint(name), bytes);
#pragma once
#include <unordered_map>
#include <utility>

template <class Key, class Value, class Hash = std::hash<Key>>
class RecentCache {
public:
  explicit RecentCache(std::size_t room) : room(room) {}

  // What is found or added stays where it is at least until half the room was filled with others.
  Value* Find(const Key& key) {
    if (const auto found = recent.find(key); found != recent.end()) return &found->second.value;
    auto node = older.extract(key);
    if (node.empty()) return nullptr;
    MakeRoom(node.mapped().weight);
    return &recent.insert(std::move(node)).position->second.value;
  }
  Value& Add(const Key& key, Value value, std::size_t weight) {
    MakeRoom(weight);
    return recent.insert_or_assign(key, Entry{std::move(value), weight}).first->second.value;
  }
  void Clear() { recent.clear(), older.clear(), filled = 0; }

private:
  struct Entry {
    Value value;
    std::size_t weight = 0;
  };
  using Entries = std::unordered_map<Key, Entry, Hash>;
  Entries recent, older;
  std::size_t room, filled = 0;  // `filled` is what the recent ones weigh

  void MakeRoom(std::size_t weight) {
    if (filled + weight > room / 2) {
      older = std::move(recent);
      recent.clear();
      filled = 0;
    }
    filled += weight;
  }
};
