// The player's progress: values by key, kept on the device.
//   PlayerStore().Set("LocalizeLanguage", 3);
//   { SaveTogether all(PlayerStore());  for (Record* record : records) record->Save(); }   // one transaction
// What was set is on the disk when the call returns. While the device can't write (full disk, read-only folder) the
// game goes on with the values in memory, the file keeps the last good state, and every later save tries again.
#pragma once
#include <vector>

#include "engine/platform/store_file.h"

class StoreValues {
public:
  // A value of another kind counts as absent, but a whole number can be read as a float.
  int Int(const std::string& key, int whenAbsent = 0) const;
  float Float(const std::string& key, float whenAbsent = 0) const;
  std::string Text(const std::string& key, const std::string& whenAbsent = "") const;
  bool Has(const std::string& key) const { return values.contains(key); }
  std::vector<std::string> Keys(const std::string& prefix = "") const;  // sorted

protected:
  explicit StoreValues(StoreMap values = {}) : values(std::move(values)) {}
  friend StoreValues ReadStore(const std::filesystem::path& folder);
  StoreMap values;
};

class Store : public StoreValues {
public:
  explicit Store(const std::filesystem::path& folder);
  ~Store() { Save(); }

  // Another game process has this store: nothing was read, nothing will be saved.
  bool IsTaken() const { return file.IsTaken(); }
  bool IsUnreadable() const { return file.IsUnreadable(); }  // there is progress that can't be opened
  bool IsSaved() const { return unsaved.empty() && !file.IsGone(); }

  void Set(const std::string& key, int value) { Put(key, value); }
  void Set(const std::string& key, float value) { Put(key, value); }
  void Set(const std::string& key, std::string value) { Put(key, std::move(value)); }
  void Delete(const std::string& key);
  void DeleteAll(const std::string& prefix = "");  // for another player: not even the backup stays
  void KeepBackup() { file.WriteBackup(values); }  // once what was stored is read, and mended where it must be

  // For a text that turns out damaged: its second copy, until the backup is written, and the text in the backup.
  std::string CopyOf(const std::string& key) const;
  std::string BackupOf(const std::string& key) const;
  bool IsOfLastStart(const std::string& key) const { return file.OfLastStart().contains(key); }  // the file has lost it

  // For quiet moments. All is on the disk already: this tries again what failed and keeps later saves quick.
  void Flush();

private:
  friend class SaveTogether;
  void Put(const std::string& key, StoreValue value);
  void Save();

  StoreFile file;
  std::set<std::string> unsaved;
  int groups = 0;
};

// What is set while one lives is saved as a whole at its end: all of it or, after a crash, none.
class SaveTogether {
public:
  explicit SaveTogether(Store& store) : store(store) { ++store.groups; }
  ~SaveTogether() {
    --store.groups;
    store.Save();
  }
  SaveTogether(const SaveTogether&) = delete;

private:
  Store& store;
};

// What another process has saved so far. Throws when the file can't be read.
StoreValues ReadStore(const std::filesystem::path& folder);

std::filesystem::path PlayerFolder();  // this game's folder among the user's data: ~/.local/share/fellmarch

// The game's own store. False: a game with this store is running already. Tell the player and end, because progress
// made here would be lost. Throws what to tell him when there is progress that can't be opened.
bool OpenPlayerStore(const std::filesystem::path& folder = PlayerFolder());
Store& PlayerStore();
void ClosePlayerStore();
