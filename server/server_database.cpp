#include "server_database.h"

ServerDatabase::ServerDatabase(const std::filesystem::path& file)
    : database(file.empty() ? ":memory:" : file, SqlUse::WRITE) {
  // Inside the game requests are answered between two frames, which can't wait for the disk. What was answered outlives
  // the program however it ends; a power cut may cost the latest answers, but never the file.
  database.Run(
      "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 4000;"
      "PRAGMA foreign_keys = ON; PRAGMA temp_store = MEMORY; PRAGMA cache_size = -16000");
  MakeServerTables(database);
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
