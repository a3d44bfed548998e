#include "engine/paint/sprite_cache.h"

#include <unistd.h>
#include <zstd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <memory>
#include <mutex>
#include <set>

namespace fs = std::filesystem;

namespace {
constexpr std::uintmax_t kMostBytes = 64 << 20;  // of the whole folder; a busy player's sprites take about 5 MB
constexpr std::size_t kMostPixels = 64 << 20;
constexpr int kFastPacking = 1;

std::mutex state;  // guards what follows: sprites are also painted beside the game
std::optional<fs::path>& chosenFolder = *new std::optional<fs::path>;  // a painter may ask while the game closes
bool isWritable = true;  // until a file could not be written: a full disk is not asked again and again
bool isPrepared = false;
std::optional<std::set<std::string>>& keptFiles = *new std::optional<std::set<std::string>>;  // as far as we know

fs::path UsersFolder() {
  if (const char* cache = std::getenv("XDG_CACHE_HOME"); cache && *cache) return fs::path(cache) / "fellmarch";
  if (const char* home = std::getenv("HOME"); home && *home) return fs::path(home) / ".cache" / "fellmarch";
  return {};
}

fs::path Folder() {  // empty: nothing is kept
  const std::scoped_lock locked(state);
  if (!chosenFolder) chosenFolder = UsersFolder();
  return chosenFolder->empty() ? fs::path() : *chosenFolder / "sprites";
}

std::string FileOf(const std::string& key) {
  char name[32];
  std::snprintf(name, sizeof name, "%016llx", static_cast<unsigned long long>(Fingerprint(key)));
  return name;
}

// Pictures of old recipes and window sizes are never asked for again: the oldest files go when the folder is full.
void MakeRoom(const fs::path& folder) {
  struct File {
    fs::file_time_type written;
    std::uintmax_t bytes;
    fs::path path;
  };
  std::vector<File> files;
  std::uintmax_t all = 0;
  std::error_code ignored;
  for (fs::directory_iterator entry(folder, ignored), end; entry != end; entry.increment(ignored)) {
    const std::uintmax_t bytes = entry->file_size(ignored);
    if (ignored) continue;  // another game has just removed it
    files.push_back({entry->last_write_time(ignored), bytes, entry->path()});
    all += bytes;
  }
  if (all <= kMostBytes) return;
  std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.written < b.written; });
  for (const File& file : files) {
    if (all <= kMostBytes / 2) return;
    fs::remove(file.path, ignored);
    all -= file.bytes;
  }
}

bool Prepare(const fs::path& folder) {
  const std::scoped_lock locked(state);
  if (isPrepared || !isWritable) return isWritable;
  std::error_code failed;
  fs::create_directories(folder, failed);
  if (!failed) MakeRoom(folder);
  return isPrepared = isWritable = !failed;
}

// Most are never kept, and to look for a file that isn't there takes a browser as long as to paint a small one.
bool IsKept(const fs::path& folder, const std::string& file) {
  const std::scoped_lock locked(state);
  if (!keptFiles) {
    keptFiles.emplace();
    std::error_code ignored;
    for (fs::directory_iterator entry(folder, ignored), end; entry != end; entry.increment(ignored))
      keptFiles->insert(entry->path().filename());
  }
  return keptFiles->contains(file);
}

std::vector<char> Pack(const SpritePicture& picture) {  // in one frame with a checksum over all
  const std::unique_ptr<ZSTD_CCtx, std::size_t (*)(ZSTD_CCtx*)> packer(ZSTD_createCCtx(), ZSTD_freeCCtx);
  ZSTD_CCtx_setParameter(packer.get(), ZSTD_c_compressionLevel, kFastPacking);
  ZSTD_CCtx_setParameter(packer.get(), ZSTD_c_checksumFlag, 1);
  const TexturePixels plain = ToList(picture);
  std::vector<char> packed(ZSTD_compressBound(plain.size() * 4));
  const std::size_t size = ZSTD_compress2(packer.get(), packed.data(), packed.size(), plain.data(), plain.size() * 4);
  packed.resize(ZSTD_isError(size) ? 0 : size);
  return packed;
}

std::optional<SpritePicture> Unpack(const std::vector<char>& packed) {
  const unsigned long long bytes = ZSTD_getFrameContentSize(packed.data(), packed.size());
  if (bytes < 8 || bytes % 4 != 0 || bytes > kMostPixels * 4) return {};  // an error is a huge number, too
  TexturePixels plain(bytes / 4);
  if (ZSTD_decompress(plain.data(), bytes, packed.data(), packed.size()) != bytes) return {};
  SpritePicture picture = FromList(std::move(plain));
  return picture.pixels.empty() ? std::nullopt : std::optional(std::move(picture));
}
}  // namespace

void SetSpriteCacheFolder(const std::string& folder) {
  const std::scoped_lock locked(state);
  chosenFolder = folder;
  isWritable = true, isPrepared = false;
  keptFiles.reset();
}

std::uint64_t Fingerprint(std::string_view text) {
  std::uint64_t mix = 14695981039346656037u;
  for (const char c : text) mix = (mix ^ std::uint8_t(c)) * 1099511628211u;
  return mix;
}

TexturePixels ToList(const SpritePicture& picture) {
  TexturePixels list;
  list.reserve(picture.pixels.size() + 2);
  list = picture.pixels;
  list.insert(list.end(), {std::uint32_t(picture.width), std::uint32_t(picture.height)});
  return list;
}

SpritePicture FromList(TexturePixels list) {
  const std::size_t count = std::max<std::size_t>(list.size(), 2) - 2;
  const std::uint64_t width = count ? list[count] : 0, height = count ? list[count + 1] : 0;
  if (count == 0 || width * height != count) return {};
  list.resize(count);
  return {int(width), int(height), std::move(list)};
}

bool HasSpriteCache() { return !Folder().empty() && KeepsPainted(); }

bool KeepsPainted() {
  const std::scoped_lock locked(state);
  return isWritable;
}

std::optional<SpritePicture> LoadPainted(const std::string& key) {
  const fs::path folder = Folder();
  if (folder.empty() || !IsKept(folder, FileOf(key))) return {};
  std::ifstream file(folder / FileOf(key), std::ios::binary | std::ios::ate);
  if (!file || file.tellg() <= 0 || std::uintmax_t(file.tellg()) > kMostBytes) return {};
  std::vector<char> packed(std::size_t(file.tellg()));
  file.seekg(0);
  if (!file.read(packed.data(), std::streamsize(packed.size()))) return {};
  return Unpack(packed);
}

void KeepPainted(const std::string& key, const SpritePicture& picture) {
  const fs::path folder = Folder();
  if (folder.empty() || !Prepare(folder)) return;
  const std::vector<char> packed = Pack(picture);
  const fs::path place = folder / FileOf(key), fresh = place.string() + "." + std::to_string(getpid());
  std::ofstream file(fresh, std::ios::binary);
  file.write(packed.data(), std::streamsize(packed.size()));
  file.close();
  std::error_code failed;
  if (file) fs::rename(fresh, place, failed);  // others see the whole file or none
  const bool isKept = file && !failed;
  if (!isKept) fs::remove(fresh, failed);
  const std::scoped_lock locked(state);
  isWritable &= isKept;
  if (isKept && keptFiles) keptFiles->insert(place.filename());
}
