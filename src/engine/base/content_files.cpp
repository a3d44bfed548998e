#include "engine/base/content_files.h"

#include <SDL2/SDL_filesystem.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {
std::string folderInUse;

bool IsContent(const fs::path& folder) { return fs::exists(folder / "palette.json"); }

std::string FolderFromHereUp(fs::path place) {
  for (;; place = place.parent_path()) {
    for (const char* name : {"content", "share/fellmarch/content"})  // of a checkout, of an installed game
      if (IsContent(place / name)) return (place / name).string();
    if (place == place.parent_path()) return "";
  }
}

std::string FindFolder() {
  if (const char* chosen = std::getenv("FELLMARCH_CONTENT")) {
    if (!IsContent(chosen))
      throw std::runtime_error("$FELLMARCH_CONTENT names no content folder: " + std::string(chosen));
    return chosen;
  }
  if (char* program = SDL_GetBasePath()) {
    const std::string found = FolderFromHereUp(program);
    SDL_free(program);
    if (!found.empty()) return found;
  }
  const std::string found = FolderFromHereUp(fs::current_path());
  if (found.empty())
    throw std::runtime_error(
        "The game's content is missing: there is no folder \"content\" beside or above the program.");
  return found;
}

std::string WithEnding(const std::string& path) { return fs::path(path).has_extension() ? path : path + ".json"; }
fs::path FileOf(const std::string& path) { return fs::path(ContentFolder()) / WithEnding(path); }
}  // namespace

const std::string& ContentFolder() {
  if (folderInUse.empty()) folderInUse = FindFolder();
  return folderInUse;
}
void SetContentFolder(const std::string& folder) { folderInUse = folder; }

std::string ContentName(const std::string& path) { return "content/" + WithEnding(path); }
bool HasContent(const std::string& path) { return fs::is_regular_file(FileOf(path)); }

std::string ReadContent(const std::string& path) {
  std::ifstream file(FileOf(path), std::ios::binary);
  if (!file || !HasContent(path)) throw std::runtime_error(ContentName(path) + ": no such file");
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

std::vector<std::string> ContentIn(const std::string& folder) {
  const fs::path root = ContentFolder();
  std::vector<std::string> paths;
  if (!fs::is_directory(root / folder)) return paths;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(root / folder))
    if (entry.is_regular_file() && entry.path().extension() == ".json")
      paths.push_back(entry.path().lexically_relative(root).replace_extension().generic_string());
  std::sort(paths.begin(), paths.end());
  return paths;
}
