#include "server_database.h"

#include <sqlite3.h>

namespace {
void CopyRows(const SqlDatabase& from, const SqlDatabase& to, const std::string& table) {
  SqlStatement rows(from, "SELECT * FROM " + table);
  SqlStatement columns(from, "SELECT group_concat(name), group_concat('?' || (cid + 1)) FROM pragma_table_info('" +
                                 table + "')");  // an older file lacks some
  columns.Step();
  SqlStatement put(to,
                   "INSERT OR IGNORE INTO " + table + " (" + columns.Text(0) + ") VALUES (" + columns.Text(1) + ")");
  while (rows.Step()) {
    for (int column = 0; column < rows.Columns(); ++column) put.BindColumn(column + 1, rows, column);
    try {
      put.Step();
    } catch (const SqlError&) {  // it belonged to a row that is lost
    }
    put.Reset();
  }
}
}  // namespace

ServerDatabase::ServerDatabase(const std::filesystem::path& file)
    : database(file.empty() ? ":memory:" : file, SqlUse::WRITE) {
  // Inside the game requests are answered between two frames, which can't wait for the disk. What was answered outlives
  // the program however it ends; a power cut may cost the latest answers, but never the file.
  database.Run(
      "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 4000;"
      "PRAGMA foreign_keys = ON; PRAGMA temp_store = MEMORY; PRAGMA cache_size = -16000");
  Check("PRAGMA quick_check(1)");
  MakeServerTables(database);
  // Whom an index lacks would get a new account, and nobody would hear of his old one.
  for (const char* check : {"PRAGMA integrity_check(accounts)", "PRAGMA integrity_check(saves)"}) Check(check);
}

void ServerDatabase::CheckIndexes() { Check("PRAGMA integrity_check(1)"); }

void ServerDatabase::Check(const char* how) {
  SqlStatement check(database, how);
  if (check.Step() && check.Text(0) != "ok") throw SqlError(SQLITE_CORRUPT, check.Text(0));
}

// A damaged page ends the way through its table, so that is gone from both ends. First come the highest numbers so far:
// those that are lost must not be given anew.
void ServerDatabase::TakeOver(const std::filesystem::path& damaged) {
  SqlDatabase from(damaged, SqlUse::READ);
  Together([&] {
    for (const std::string& table : All<std::string>("SELECT name FROM sqlite_master WHERE type = 'table' "
                                                     "ORDER BY name <> 'sqlite_sequence', rowid"))
      for (const char* direction : {"PRAGMA reverse_unordered_selects = OFF", "PRAGMA reverse_unordered_selects = ON"})
        try {
          from.Run(direction);
          CopyRows(from, database, table);
        } catch (const SqlError&) {
        }
    NumberCopies(database);
  });
}

SqlStatement& ServerDatabase::Prepared(const char* sql) {
  return statements.try_emplace(sql, database, sql).first->second;
}

void ServerDatabase::Together(const std::function<void()>& step) {
  Run("SAVEPOINT step");
  try {
    step();
    Run("RELEASE step");
  } catch (...) {
    try {
      Run("ROLLBACK TO step");
      Run("RELEASE step");
    } catch (const SqlError&) {  // after some failures it is done already
    }
    throw;
  }
}
