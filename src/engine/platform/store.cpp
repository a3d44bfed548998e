#include "engine/platform/store.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>

#include "engine/base/log.h"

namespace {
std::unique_ptr<Store> playerStore;

template <class T>
const T* Find(const StoreMap& values, const std::string& key) {
  const auto entry = values.find(key);
  return entry == values.end() ? nullptr : std::get_if<T>(&entry->second);
}

std::string TextIn(const StoreMap& values, const std::string& key, const std::string& whenAbsent = "") {
  const std::string* text = Find<std::string>(values, key);
  return text ? *text : whenAbsent;
}
}  // namespace

int StoreValues::Int(const std::string& key, int whenAbsent) const {
  const int* value = Find<int>(values, key);
  return value ? *value : whenAbsent;
}
float StoreValues::Float(const std::string& key, float whenAbsent) const {
  if (const int* whole = Find<int>(values, key)) return float(*whole);
  const float* value = Find<float>(values, key);
  return value ? *value : whenAbsent;
}
std::string StoreValues::Text(const std::string& key, const std::string& whenAbsent) const {
  return TextIn(values, key, whenAbsent);
}
std::vector<std::string> StoreValues::Keys(const std::string& prefix) const {
  std::vector<std::string> keys;
  for (auto entry = values.lower_bound(prefix); entry != values.end() && entry->first.starts_with(prefix); ++entry)
    keys.push_back(entry->first);
  return keys;
}

Store::Store(const std::filesystem::path& folder) : file(folder) { values = file.Load(); }

void Store::Put(const std::string& key, StoreValue value) {
  const auto entry = values.find(key);
  if (entry != values.end() && entry->second == value) return;
  values.insert_or_assign(key, std::move(value));
  unsaved.insert(key);
  Save();
}
void Store::Delete(const std::string& key) {
  if (!values.erase(key)) return;
  unsaved.insert(key);
  Save();
}
void Store::DeleteAll(const std::string& prefix) {
  const SaveTogether together(*this);
  for (const std::string& key : Keys(prefix)) Delete(key);
  file.ForgetBackup();
}
std::string Store::CopyOf(const std::string& key) const { return TextIn(file.Copies(), key); }
std::string Store::BackupOf(const std::string& key) const { return TextIn(file.ReadBackup(), key); }
void Store::Save() {
  if (groups == 0 && !IsSaved() && file.Write(values, unsaved)) unsaved.clear();
}
void Store::Flush() {
  Save();
  file.Tidy();
}

StoreValues ReadStore(const std::filesystem::path& folder) { return StoreValues(StoreFile::Read(folder)); }

std::filesystem::path PlayerFolder() {
  char* path = SDL_GetPrefPath(nullptr, "fellmarch");
  if (!path) LogError("no folder for the player's data: progress goes to the current one");
  const std::filesystem::path folder = path ? path : "fellmarch-data";
  SDL_free(path);
  return folder;
}

bool OpenPlayerStore(const std::filesystem::path& folder) {
  playerStore.reset();  // frees its lock first
  playerStore = std::make_unique<Store>(folder);
  if (playerStore->IsUnreadable())
    throw std::runtime_error("Your progress can't be opened. It lies in " + folder.string() + ".");
  if (playerStore->IsTaken()) Log("the game is running already, with the progress in " + folder.string());
  return !playerStore->IsTaken();
}
Store& PlayerStore() {
  if (!playerStore) throw std::runtime_error("the player's store is not open");
  return *playerStore;
}
void ClosePlayerStore() { playerStore.reset(); }
