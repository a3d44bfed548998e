// SQLite in a few words. Every failure is thrown as an SqlError.
#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

struct SqlError : std::runtime_error {
  SqlError(int code, const std::string& what) : std::runtime_error(what), code(code) {}
  bool IsDamage() const;  // the file's content is broken, not just out of reach
  int code;
};

enum class SqlUse { READ, WRITE };

class SqlDatabase {
public:
  SqlDatabase(const std::filesystem::path& file, SqlUse use);  // WRITE makes a missing file
  void Run(const std::string& sql);
  sqlite3* Handle() const { return handle.get(); }

private:
  struct Closer {
    void operator()(sqlite3* database) const;
  };
  std::unique_ptr<sqlite3, Closer> handle;
};

// Columns count from 0, the places of bound values (?1, ?2) from 1.
class SqlStatement {
public:
  SqlStatement(const SqlDatabase& database, const std::string& sql);
  void Bind(int place, std::int64_t value);
  void Bind(int place, double value);
  void Bind(int place, const std::string& value);  // must live until the statement has run
  void BindColumn(int place, const SqlStatement& row, int column);
  bool Step();   // true: there is a row
  void Reset();  // to run again

  int Columns() const;
  int Type(int column) const;  // SQLITE_INTEGER ...
  std::int64_t Int(int column) const;
  double Float(int column) const;
  std::string Text(int column) const;

private:
  struct Closer {
    void operator()(sqlite3_stmt* statement) const;
  };
  void Check(int result) const;
  std::unique_ptr<sqlite3_stmt, Closer> handle;
};
