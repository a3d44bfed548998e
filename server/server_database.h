// All that the game server keeps, as rows of one SQLite file; server_tables.cpp lists them. Values are never part of a
// statement's text, and each statement finds its rows by an index.
//   db.Run("UPDATE guilds SET notice = ?2 WHERE id = ?1", id, notice);
//   for (const auto& [name, exp] : db.All<std::tuple<std::string, int>>("SELECT name, exp FROM guilds")) ...
#pragma once
#include <functional>
#include <optional>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/platform/sql.h"

class ServerDatabase {
public:
  explicit ServerDatabase(const std::filesystem::path& file);  // without a name all is in memory; throws for damage
  void CheckIndexes();  // of all tables, which takes longer than all of the opening; throws for damage
  void TakeOver(const std::filesystem::path& damaged);  // all rows that can still be read there

  // `sql` is a literal. Texts, whole numbers, flags and dates go in and come out; a row is one of them or a tuple.
  template <class Row, class... Values>
  std::vector<Row> All(const char* sql, const Values&... values) {
    const Running running{Prepared(sql)};
    [[maybe_unused]] int place = 0;
    (Bind(running.statement, ++place, values), ...);
    std::vector<Row> rows;
    while (running.statement.Step()) {
      Row row{};
      Read(running.statement, 0, row);
      rows.push_back(std::move(row));
    }
    return rows;
  }
  template <class Row, class... Values>
  std::optional<Row> One(const char* sql, const Values&... values) {
    std::vector<Row> rows = All<Row>(sql, values...);
    return rows.empty() ? std::nullopt : std::optional<Row>(std::move(rows[0]));
  }
  bool Has(const char* sql, const auto&... values) { return !All<std::int64_t>(sql, values...).empty(); }
  void Run(const char* sql, const auto&... values) { All<std::int64_t>(sql, values...); }

  // All that `step` changes is kept, or nothing when it throws. It may be made of such steps; they are stored with it.
  void Together(const std::function<void()>& step);

private:
  struct Running {
    SqlStatement& statement;
    ~Running() { statement.Reset(); }
  };
  SqlStatement& Prepared(const char* sql);
  void Check(const char* how);

  static void Bind(SqlStatement& to, int place, const std::string& text) { to.Bind(place, text); }
  static void Bind(SqlStatement& to, int place, const char* text) = delete;  // its copy would be gone before it is read
  static void Bind(SqlStatement& to, int place, std::int64_t number) { to.Bind(place, number); }
  static void Bind(SqlStatement& to, int place, DateTime date) {
    to.Bind(place, std::int64_t(date.UnixMilliseconds()));
  }

  static void Read(const SqlStatement& row, int column, std::string& text) { text = row.Text(column); }
  static void Read(const SqlStatement& row, int column, DateTime& date) {
    date = DateTime::FromUnixMilliseconds(row.Int(column));
  }
  template <std::integral Number>
  static void Read(const SqlStatement& row, int column, Number& number) {
    number = Number(row.Int(column));
  }
  template <class... Columns>
  static void Read(const SqlStatement& row, int column, std::tuple<Columns...>& columns) {
    std::apply([&](Columns&... one) { (Read(row, column++, one), ...); }, columns);
  }

  SqlDatabase database;
  std::unordered_map<const char*, SqlStatement> statements;
};

void MakeServerTables(SqlDatabase& database);  // those that are missing, whichever version made the file
void NumberCopies(SqlDatabase& database);      // those of games that did not do so yet
