// A map that keeps the order in which its keys came: in memory, in saves, in every loop.
#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

template <class Key, class Value>
class OrderedMap {
public:
  using key_type = Key;
  using mapped_type = Value;
  using Entry = std::pair<Key, Value>;

  Value* Find(const Key& key) {
    for (Entry& entry : entries)
      if (entry.first == key) return &entry.second;
    return nullptr;
  }
  const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Has(const Key& key) const { return Find(key); }
  Value ValueOr(const Key& key, const Value& whenAbsent) const {
    const Value* value = Find(key);
    return value ? *value : whenAbsent;
  }
  Value& at(const Key& key) {
    if (Value* value = Find(key)) return *value;
    throw std::out_of_range("no such key");
  }
  const Value& at(const Key& key) const { return const_cast<OrderedMap*>(this)->at(key); }
  Value& operator[](const Key& key) {  // adds a missing one at the end
    if (Value* value = Find(key)) return *value;
    return entries.emplace_back(key, Value()).second;
  }
  bool Remove(const Key& key) {
    return std::erase_if(entries, [&](const Entry& entry) { return entry.first == key; }) > 0;
  }
  void clear() { entries.clear(); }
  bool empty() const { return entries.empty(); }
  std::size_t size() const { return entries.size(); }
  auto begin() { return entries.begin(); }
  auto end() { return entries.end(); }
  auto begin() const { return entries.begin(); }
  auto end() const { return entries.end(); }
  bool operator==(const OrderedMap&) const = default;

private:
  std::vector<Entry> entries;
};

template <class Value>
using Dictionary = OrderedMap<std::string, Value>;

// In whatever order.
bool HaveSameEntries(const auto& a, const auto& b) {
  return std::is_permutation(a.begin(), a.end(), b.begin(), b.end());
}
