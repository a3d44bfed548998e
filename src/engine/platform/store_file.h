// The file behind a Store: an SQLite database that one game process writes and any other may read.
//   player.db            all values, each of them twice; beside it SQLite's own -wal and -shm while the game runs
//   player.backup.db     the values at the last start, after the game had read and mended them, for the day when
//                        player.db turns out damaged
//   player.damaged-1.db  a damaged file, kept for whoever can read more of it
#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <variant>

#include "engine/platform/sql.h"

using StoreValue = std::variant<int, float, std::string>;
using StoreMap = std::map<std::string, StoreValue>;

class StoreFile {
public:
  explicit StoreFile(const std::filesystem::path& folder);
  ~StoreFile();
  StoreFile(const StoreFile&) = delete;

  bool IsTaken() const { return isTaken; }            // another game process writes it
  bool IsUnreadable() const { return isUnreadable; }  // there is one that can't be opened
  bool IsGone() const;                                // what was written is no longer there
  StoreMap Load();                                    // once, before the first Write
  const StoreMap& Copies() const { return copies; }   // what Load found of the second ones, until a backup is written
  // Keys that only the backup still had when the file was damaged, until the next one is written.
  const std::set<std::string>& OfLastStart() const { return ofLastStart; }

  // Makes the file hold these keys as `values` does, in one transaction. True: it is on the disk, and a power cut can't
  // take it back. False: the file is as it was.
  bool Write(const StoreMap& values, const std::set<std::string>& changedKeys);
  void Tidy();
  void WriteBackup(const StoreMap& values);
  StoreMap ReadBackup() const;
  void ForgetBackup();

  static StoreMap Read(const std::filesystem::path& folder);  // for other processes: changes nothing

private:
  enum class State { CLOSED, OPEN, DAMAGED };

  void Lock();
  void Open();
  StoreMap ReadChecked();
  StoreMap Rescue();
  bool Replace(const StoreMap& values);
  void FinishReplacing();
  std::filesystem::path File(const std::string& ending) const { return folder / ("player" + ending); }

  std::filesystem::path folder;
  std::optional<SqlDatabase> database;
  StoreMap copies;
  std::set<std::string> ofLastStart;
  State state = State::CLOSED;
  int lock = -1;
  bool isTaken = false;
  bool isUnreadable = false;
  bool isReady = false;    // this connection's settings and the table stand
  bool isFailing = false;  // the last write failed: that is said once, not every second
};
