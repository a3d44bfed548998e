#include "engine/platform/store_file.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

#include "engine/base/log.h"

namespace fs = std::filesystem;

namespace {
// A game that was closed a moment ago may still be writing its last save.
constexpr int kLockTries = 50, kLockPause = 20'000;  // microseconds

constexpr std::int64_t kMostRows = 10'000;  // a store has hundreds

// Every value stands in both: what damage takes from one is left in the other.
constexpr const char *kEntries = "entries", *kCopies = "copies";

// ---- rows
void ReadRow(const SqlStatement& row, StoreMap& to) {
  const std::string key = row.Text(0);
  switch (row.Type(1)) {
    case SQLITE_INTEGER: to[key] = int(std::clamp<std::int64_t>(row.Int(1), INT32_MIN, INT32_MAX)); break;
    case SQLITE_FLOAT: to[key] = float(row.Float(1)); break;
    case SQLITE_TEXT: to[key] = row.Text(1); break;
  }
}

void BindValue(SqlStatement& statement, int place, const StoreValue& value) {
  if (const int* whole = std::get_if<int>(&value)) return statement.Bind(place, std::int64_t(*whole));
  if (const float* number = std::get_if<float>(&value)) return statement.Bind(place, double(*number));
  statement.Bind(place, std::get<std::string>(value));
}

bool HasTable(const SqlDatabase& database, const std::string& table) {
  return SqlStatement(database, "SELECT 1 FROM sqlite_master WHERE name = '" + table + "'").Step();
}

StoreMap ReadAll(const SqlDatabase& database, const std::string& table = kEntries) {
  StoreMap values;
  if (!HasTable(database, table)) return values;
  SqlStatement rows(database, "SELECT key, value FROM " + table);
  while (rows.Step()) ReadRow(rows, values);
  return values;
}

// One row at a time: a damaged page takes only its own rows with it.
StoreMap ReadWhatIsLeft(const fs::path& file, const std::string& table = kEntries) {
  StoreMap values;
  try {
    SqlDatabase database(file, SqlUse::READ);
    database.Run("BEGIN");  // or each row would lock the file anew
    SqlStatement row(database, "SELECT key, value FROM " + table + " WHERE rowid = ?1");
    for (std::int64_t id = 1; id <= kMostRows; ++id) {
      row.Bind(1, id);
      try {
        if (row.Step()) ReadRow(row, values);
      } catch (const SqlError&) {
      }
      row.Reset();
    }
  } catch (const SqlError&) {  // not even the list of tables
  }
  return values;
}

// ---- whole files
void MakeTable(SqlDatabase& database) {
  database.Run("PRAGMA page_size = 16384");  // records are long texts; this counts only for a new file
  for (const std::string table : {kEntries, kCopies})
    database.Run("CREATE TABLE IF NOT EXISTS " + table + " (key TEXT PRIMARY KEY, value)");
}

void WriteTable(const SqlDatabase& database, const std::string& table, const StoreMap& values,
                const std::set<std::string>& keys) {
  SqlStatement put(database,
                   "INSERT INTO " + table + " VALUES (?1, ?2) ON CONFLICT (key) DO UPDATE SET value = excluded.value");
  SqlStatement remove(database, "DELETE FROM " + table + " WHERE key = ?1");
  for (const std::string& key : keys) {
    const auto entry = values.find(key);
    SqlStatement& change = entry != values.end() ? put : remove;
    change.Bind(1, key);
    if (entry != values.end()) BindValue(change, 2, entry->second);
    change.Step();
    change.Reset();
  }
}

void WriteValues(SqlDatabase& database, const StoreMap& values, const std::set<std::string>& keys) {
  database.Run("BEGIN IMMEDIATE");
  try {
    for (const char* table : {kEntries, kCopies}) WriteTable(database, table, values, keys);
    database.Run("COMMIT");
  } catch (const SqlError&) {
    sqlite3_exec(database.Handle(), "ROLLBACK", nullptr, nullptr, nullptr);  // after some failures it is done already
    throw;
  }
}

// The file appears under its name only when it is complete. What a kill or a full disk leaves of it takes room that the
// game needs.
std::string Unfinished(const fs::path& file) { return file.string() + ".new"; }

void RemoveUnfinished(const fs::path& file) {
  std::error_code ignored;
  for (const char* part : {"-journal", ""}) fs::remove(Unfinished(file) + part, ignored);
}

void WriteWholeFile(const fs::path& file, const StoreMap& values) {
  RemoveUnfinished(file);
  std::set<std::string> keys;
  for (const auto& [key, value] : values) keys.insert(key);
  try {
    SqlDatabase database(Unfinished(file), SqlUse::WRITE);
    MakeTable(database);
    WriteValues(database, values, keys);
  } catch (const SqlError&) {
    RemoveUnfinished(file);
    throw;
  }
  fs::rename(Unfinished(file), file);
}
}  // namespace

StoreFile::StoreFile(const fs::path& folder) : folder(folder) {
  std::error_code ignored;  // what can't be made can't be opened either, and that is told
  fs::create_directories(folder, ignored);
  Lock();
}

StoreFile::~StoreFile() {
  if (state == State::OPEN) {
    try {  // at rest the store is one plain file, which can be copied, and read in a read-only folder
      database->Run("PRAGMA journal_mode = DELETE");
    } catch (const SqlError&) {  // somebody is reading: it stays as it is, which is just as safe
    }
  }
  database.reset();
  if (lock >= 0) close(lock);
}

// The system frees the lock with the process, however that ends. Where no lock file can be made nothing can be written.
void StoreFile::Lock() {
  lock = open(File(".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  for (int i = 0; lock >= 0 && i < kLockTries; ++i) {
    isTaken = flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!isTaken) return;
    usleep(kLockPause);
  }
}

// After a kill SQLite makes its -shm file anew before it reads. A full phone has no room for that; who keeps the file
// to himself needs none.
void StoreFile::Open() {
  database.emplace(File(".db"), SqlUse::WRITE);
  try {
    database->Run("SELECT 1 FROM sqlite_master");
  } catch (const SqlError& error) {
    if (error.IsDamage()) throw;
    database.emplace(File(".db"), SqlUse::WRITE);  // it heeds this only before its first look
    database->Run("PRAGMA locking_mode = EXCLUSIVE");
  }
  isReady = false;
  state = State::OPEN;
}

StoreMap StoreFile::Load() {
  if (isTaken) return {};
  try {
    for (const char* file : {".backup.db", ".rescued.db"}) RemoveUnfinished(File(file));
    FinishReplacing();
    Open();
    return ReadChecked();
  } catch (const SqlError& error) {
    if (error.IsDamage()) return Rescue();
    LogError("the store can't be read, this game will not be saved: " + std::string(error.what()));
  } catch (const fs::filesystem_error& error) {
    LogError("the store can't be reached, this game will not be saved: " + error.code().message());
  }
  // The progress in it may be whole, so nothing is written over it.
  std::error_code error;
  isUnreadable = fs::exists(File(".db"), error) || error;
  database.reset();
  state = State::CLOSED;
  return {};
}

StoreMap StoreFile::ReadChecked() {
  SqlStatement check(*database, "PRAGMA integrity_check(1)");  // it also finds a wrong byte in a key
  if (check.Step() && check.Text(0) != "ok") throw SqlError(SQLITE_CORRUPT, check.Text(0));
  if (!HasTable(*database, kEntries) && fs::exists(File(".backup.db")))
    throw SqlError(SQLITE_CORRUPT, "the file was emptied");
  copies = ReadAll(*database, kCopies);
  return ReadAll(*database);
}

void StoreFile::WriteBackup(const StoreMap& values) {
  copies.clear();
  ofLastStart.clear();
  if (state != State::CLOSED) Guarded("the store's backup", [&] { WriteWholeFile(File(".backup.db"), values); });
}

StoreMap StoreFile::ReadBackup() const {
  try {
    return ReadAll(SqlDatabase(File(".backup.db"), SqlUse::READ));
  } catch (const SqlError&) {  // there is none yet, or it is damaged itself
    return {};
  }
}

StoreMap StoreFile::Rescue() {
  database.reset();
  StoreMap values = ReadWhatIsLeft(File(".db"));
  copies = ReadWhatIsLeft(File(".db"), kCopies);
  values.insert(copies.begin(), copies.end());  // adds only what is missing
  const std::size_t read = values.size();
  for (auto& [key, value] : ReadWhatIsLeft(File(".backup.db")))
    if (values.emplace(key, std::move(value)).second) ofLastStart.insert(key);
  LogError("the store was damaged: " + std::to_string(read) + " values could be read, " +
           std::to_string(ofLastStart.size()) + " more come from the last start");
  Replace(values);
  return values;
}

// Puts a new file in the place of the damaged one. A crash at any moment leaves either of them to the next start.
bool StoreFile::Replace(const StoreMap& values) {
  database.reset();
  state = State::DAMAGED;
  return Guarded("a new store", [&] {
    fs::create_directories(folder);
    WriteWholeFile(File(".rescued.db"), values);
    FinishReplacing();
    Open();
  });
}

void StoreFile::FinishReplacing() {
  if (!fs::exists(File(".rescued.db"))) return;
  int number = 1;
  const auto aside = [&] { return ".damaged-" + std::to_string(number) + ".db"; };
  while (fs::exists(File(aside()))) ++number;
  for (const std::string part : {"-wal", "-shm", ""})  // a left-over -wal would be played into the new file
    if (fs::exists(File(".db" + part))) fs::rename(File(".db" + part), File(aside() + part));
  fs::rename(File(".rescued.db"), File(".db"));
}

bool StoreFile::IsGone() const {
  int hasMoved = 0;
  if (state == State::OPEN) sqlite3_file_control(database->Handle(), "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
  return hasMoved || state == State::DAMAGED;
}

bool StoreFile::Write(const StoreMap& values, const std::set<std::string>& changedKeys) {
  if (state == State::CLOSED) return false;
  if (IsGone()) {
    if (state == State::OPEN) LogError("the store was taken away while it was open, and is written anew");
    return Replace(values);
  }
  try {
    if (!isReady) {
      MakeTable(*database);
      database->Run("INSERT OR IGNORE INTO copies SELECT * FROM entries");  // older versions saved each value once
      // A save is appended to one file and waits for the disk once: half the time of a rollback journal.
      database->Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA wal_autocheckpoint = 256");
      isReady = true;
    }
    WriteValues(*database, values, changedKeys);
    if (isFailing) Log("the game can be saved again");
    isFailing = false;
    return true;
  } catch (const SqlError& error) {
    if (error.IsDamage()) {
      LogError("the store became damaged and is written anew: " + std::string(error.what()));
      return Replace(values);
    }
    if (!isFailing) LogError("the game can't be saved now, every later save tries again: " + std::string(error.what()));
    isFailing = true;
    return false;
  }
}

// Moves what was appended to its place, so that the next saves need not.
void StoreFile::Tidy() {
  if (isReady) sqlite3_wal_checkpoint_v2(database->Handle(), nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
}

void StoreFile::ForgetBackup() {
  copies.clear();
  std::error_code ignored;
  if (state != State::CLOSED) fs::remove(File(".backup.db"), ignored);
}

StoreMap StoreFile::Read(const fs::path& folder) {
  const fs::path file = folder / "player.db";
  if (!fs::exists(file)) return {};
  return ReadAll(SqlDatabase(file, SqlUse::READ));
}
