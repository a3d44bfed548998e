#include "engine/platform/device.h"

#include <SDL_error.h>
#include <SDL_locale.h>
#include <SDL_misc.h>
#include <SDL_stdinc.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <random>

#include "engine/base/log.h"
#include "engine/platform/clipboard.h"
#include "engine/platform/store.h"

namespace {
constexpr char kIdFile[] = "device_id";  // its own, since the store is emptied when another player logs in

std::unique_ptr<Device> device;

// Addresses come from servers and from other players' texts; a file or a program is none of their business.
bool IsPublicLink(const std::string& address) {
  constexpr std::array schemes{"https://", "http://", "market://", "itms-apps://"};
  const auto fits = [&](const char* scheme) { return address.starts_with(scheme); };
  const auto isBlank = [](unsigned char sign) { return sign <= ' ' || sign == 127; };
  return std::any_of(schemes.begin(), schemes.end(), fits) && std::none_of(address.begin(), address.end(), isBlank);
}

std::string NewId() {
  constexpr std::string_view digits = "0123456789abcdef";
  std::random_device chance;
  std::string id(32, '0');
  for (char& digit : id) digit = digits[chance() % digits.size()];
  return id;
}

std::string KeptId(const std::filesystem::path& folder) {
  const std::filesystem::path file = folder / kIdFile, unfinished = file.string() + ".new";
  std::string id;
  if (std::ifstream(file) >> id && id.size() == 32) return id;
  id = NewId();
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  const bool isWritten = bool(std::ofstream(unfinished) << id << std::endl);
  if (isWritten) std::filesystem::rename(unfinished, file, error);
  if (!isWritten || error)
    LogError("the device's id can't be kept in " + folder.string() + ": the next start has another");
  return id;
}

class RealDevice : public Device {
public:
  explicit RealDevice(std::filesystem::path folder) : folder(std::move(folder)) {}
  std::string ReadClipboard() override { return ReadMachineClipboard(); }
  void WriteClipboard(const std::string& text) override { WriteMachineClipboard(text); }
  std::string Id() override {
    if (id.empty()) id = KeptId(folder);
    return id;
  }
  std::string Language() override {
    const std::unique_ptr<SDL_Locale, void (*)(void*)> wishes(SDL_GetPreferredLocales(), SDL_free);
    const std::string language = wishes && wishes->language ? wishes->language : "";
    if (language.size() < 2 || !std::islower(language[0])) return "en";  // "C" and other names that are no language
    const bool hasRegion = wishes->country && (language == "pt" || language == "zh");
    return hasRegion ? language + "-" + wishes->country : language;
  }

protected:
  bool Open(const std::string& address) override {  // starts the viewer directly, without a shell
    if (SDL_OpenURL(address.c_str()) == 0) return true;
    Log(std::string("no link can be opened: ") + SDL_GetError());
    return false;
  }

private:
  std::filesystem::path folder;
  std::string id;
};
}  // namespace

bool Device::OpenLink(const std::string& address) {
  if (address.empty()) return false;
  if (IsPublicLink(address)) return Open(address);
  LogError("a link that is no web page was not opened");
  return false;
}

Device& ThisDevice() {
  if (!device) device = std::make_unique<RealDevice>(PlayerFolder());
  return *device;
}
void SetDevice(std::unique_ptr<Device> newDevice) { device = std::move(newDevice); }
void UseDeviceOf(const std::filesystem::path& folder) {
  std::error_code ignored;  // a folder that can't be read is told of when the progress in it is opened
  const auto exists = [&](const char* file) { return std::filesystem::exists(folder / file, ignored); };
  const bool isOlder = exists("player.db") && !exists(kIdFile);
  device = std::make_unique<RealDevice>(isOlder ? PlayerFolder() : folder);
}
