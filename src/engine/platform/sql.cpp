#include "engine/platform/sql.h"

#include <sqlite3.h>

namespace {
constexpr int kPatience = 1000;  // milliseconds that a call waits for another process

[[noreturn]] void Throw(sqlite3* database, int result) {
  throw SqlError(result, database ? sqlite3_errmsg(database) : sqlite3_errstr(result));
}
}  // namespace

bool SqlError::IsDamage() const { return (code & 0xff) == SQLITE_CORRUPT || (code & 0xff) == SQLITE_NOTADB; }

SqlDatabase::SqlDatabase(const std::filesystem::path& file, SqlUse use) {
  sqlite3* opened = nullptr;
  const int flags = use == SqlUse::READ ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
  const int result = sqlite3_open_v2(file.c_str(), &opened, flags, nullptr);
  handle.reset(opened);
  if (result != SQLITE_OK) Throw(opened, result);
  sqlite3_busy_timeout(opened, kPatience);
}
void SqlDatabase::Closer::operator()(sqlite3* database) const { sqlite3_close(database); }

void SqlDatabase::Run(const std::string& sql) {
  const int result = sqlite3_exec(handle.get(), sql.c_str(), nullptr, nullptr, nullptr);
  if (result != SQLITE_OK) Throw(handle.get(), result);
}

SqlStatement::SqlStatement(const SqlDatabase& database, const std::string& sql) {
  sqlite3_stmt* prepared = nullptr;
  const int result = sqlite3_prepare_v2(database.Handle(), sql.c_str(), -1, &prepared, nullptr);
  if (result != SQLITE_OK) Throw(database.Handle(), result);
  handle.reset(prepared);
}
void SqlStatement::Closer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

void SqlStatement::Check(int result) const {
  if (result != SQLITE_OK) Throw(sqlite3_db_handle(handle.get()), result);
}
void SqlStatement::Bind(int place, std::int64_t value) { Check(sqlite3_bind_int64(handle.get(), place, value)); }
void SqlStatement::Bind(int place, double value) { Check(sqlite3_bind_double(handle.get(), place, value)); }
void SqlStatement::Bind(int place, const std::string& value) {
  Check(sqlite3_bind_text64(handle.get(), place, value.data(), value.size(), SQLITE_STATIC, SQLITE_UTF8));
}
void SqlStatement::BindColumn(int place, const SqlStatement& row, int column) {
  Check(sqlite3_bind_value(handle.get(), place, sqlite3_column_value(row.handle.get(), column)));
}

bool SqlStatement::Step() {
  const int result = sqlite3_step(handle.get());
  if (result == SQLITE_ROW) return true;
  if (result != SQLITE_DONE) Throw(sqlite3_db_handle(handle.get()), result);
  return false;
}
void SqlStatement::Reset() { sqlite3_reset(handle.get()); }

int SqlStatement::Columns() const { return sqlite3_column_count(handle.get()); }
int SqlStatement::Type(int column) const { return sqlite3_column_type(handle.get(), column); }
std::int64_t SqlStatement::Int(int column) const { return sqlite3_column_int64(handle.get(), column); }
double SqlStatement::Float(int column) const { return sqlite3_column_double(handle.get(), column); }
std::string SqlStatement::Text(int column) const {
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(handle.get(), column));
  return text ? std::string(text, std::size_t(sqlite3_column_bytes(handle.get(), column))) : std::string();
}
