// The rows of one kind, read from content/tables/ and never changed: pointers to them stay good for the whole run.
//   struct StaticTalentData : StaticTable<TalentData, &TalentData::id> {
//     StaticTalentData() : StaticTable("tables/talents") {}
//   };
// A file holds one row or a list of them. The rows stand in the order of their keys, whatever files they come from.
#pragma once
#include <algorithm>
#include <functional>

#include "core/debug_custom.h"
#include "engine/base/content_files.h"
#include "engine/base/records.h"

// What GetData logs when there is no such row. By default that is the error "[StaticTalentData] Not found=7".
struct IfMissing {
  const char* says = nullptr;  // another text before the key; "": nothing is logged
  bool isError = true;         // else a note
  bool namesKey = false;       // "LEGENDARY", not its number
};

// A key that only a newer version knows has no name.
template <class Key>
std::string NameOrNumber(const Key& key) {
  if constexpr (NamedEnum<Key>)
    return NamesOf(key).Has(int(key)) ? NameOf(key) : std::to_string(int(key));
  else
    return Format("{0}", key);
}

template <class Row, auto kKey>  // kKey: a member of the row, or a function that takes one
class StaticTable {
public:
  using Key = std::remove_cvref_t<std::invoke_result_t<decltype(kKey), const Row&>>;

  explicit StaticTable(const std::string& path, IfMissing ifMissing = {}) : ifMissing(ifMissing) { Read<Row>(path); }
  StaticTable(const StaticTable&) = delete;

  const Row* GetData(Key key) const;  // none is logged
  const Row* Find(Key key) const;     // where ordinary play asks for what may be missing

  class Iterator {
  public:
    const Row& operator*() const { return **at; }
    Iterator& operator++() { return ++at, *this; }
    bool operator==(const Iterator&) const = default;
    typename std::vector<std::unique_ptr<const Row>>::const_iterator at;
  };
  Iterator begin() const { return {rows.begin()}; }
  Iterator end() const { return {rows.end()}; }
  std::size_t size() const { return rows.size(); }
  bool empty() const { return rows.empty(); }
  const Row& operator[](std::size_t index) const { return *rows.at(index); }

protected:
  StaticTable() = default;  // for one that chooses the class of each file itself
  // Adds the rows of a file or of all files in a folder. Those of a class derived from Row have files of their own.
  template <class Kind>
  void Read(const std::string& path);
  void LeaveOut(bool (*isUnwanted)(const Row& row)) {
    std::erase_if(rows, [&](const auto& row) { return isUnwanted(*row); });
  }

private:
  std::vector<std::unique_ptr<const Row>> rows;
  IfMissing ifMissing;

  static Key KeyOf(const std::unique_ptr<const Row>& row) { return std::invoke(kKey, *row); }
  static auto ShownKey(const Key& key) {
    if constexpr (std::is_enum_v<Key>)
      return int(key);
    else
      return key;
  }
  auto PlaceOf(const Key& key) const {
    return std::lower_bound(rows.begin(), rows.end(), key,
                            [](const auto& row, const Key& wanted) { return KeyOf(row) < wanted; });
  }
  void Add(std::unique_ptr<const Row> row, const std::string& file);
};

// ---- how it works
template <class Kind>
struct RowsOfFile {
  std::vector<Kind> rows;
};
template <class Kind>
struct TypeRules<RowsOfFile<Kind>> {
  static void Read(const Json& from, RowsOfFile<Kind>& to) {
    if (IsJsonList(from)) return TypeRules<std::vector<Kind>>::Read(from, to.rows);
    TypeRules<Kind>::Read(from, to.rows.emplace_back());
  }
  static void Write(Json& to, const RowsOfFile<Kind>& from) { TypeRules<std::vector<Kind>>::Write(to, from.rows); }
};

std::vector<std::string> StaticTableFiles(const std::string& path);  // one, or all of a folder
void LogMissingRow(const std::type_info& row, const std::string& key, const IfMissing& ifMissing);

template <class Row, auto kKey>
const Row* StaticTable<Row, kKey>::Find(Key key) const {
  const auto place = PlaceOf(key);
  return place != rows.end() && KeyOf(*place) == key ? place->get() : nullptr;
}

template <class Row, auto kKey>
const Row* StaticTable<Row, kKey>::GetData(Key key) const {
  const Row* row = Find(key);
  if (!row)
    LogMissingRow(typeid(Row), ifMissing.namesKey ? NameOrNumber(key) : Format("{0}", ShownKey(key)), ifMissing);
  return row;
}

template <class Row, auto kKey>
template <class Kind>
void StaticTable<Row, kKey>::Read(const std::string& path) {
  for (const std::string& file : StaticTableFiles(path)) {
    if constexpr (std::is_base_of_v<Record, Kind>)  // each row names its class
      for (auto& row : LoadContent<RowsOfFile<std::unique_ptr<Kind>>>(file).rows) Add(std::move(row), file);
    else
      for (Kind& row : LoadContent<RowsOfFile<Kind>>(file).rows)
        Add(std::make_unique<const Kind>(std::move(row)), file);
  }
}

template <class Row, auto kKey>
void StaticTable<Row, kKey>::Add(std::unique_ptr<const Row> row, const std::string& file) {
  const Key key = KeyOf(row);
  if (Find(key)) throw std::runtime_error(Format("{0}: {1} is there twice", ContentName(file), ShownKey(key)));
  rows.insert(PlaceOf(key), std::move(row));
}
