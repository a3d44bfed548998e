// What the game asks of the phone or computer it runs on.
//   ThisDevice().WriteClipboard(guildCode);
#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

inline const std::string kProductName = "Fellmarch";

class Device {
public:
  virtual ~Device() = default;
  virtual std::string ReadClipboard() = 0;
  virtual void WriteClipboard(const std::string& text) = 0;
  virtual std::string Id() = 0;        // the same at every start, and after all progress was deleted
  virtual std::string Language() = 0;  // "en", "th"; with a region where that changes the words: "pt-BR", "zh-TW"

  // Shows a web page or an app store's page outside the game. False when there is none or nothing can show it.
  bool OpenLink(const std::string& address);

protected:
  virtual bool Open(const std::string& address) = 0;
};

// Touches nothing outside and remembers what was asked, for playthroughs and tests.
class DeviceStandIn : public Device {
public:
  std::string clipboard, id = "stand-in", language = "en";
  std::vector<std::string> openedLinks;

  std::string ReadClipboard() override { return clipboard; }
  void WriteClipboard(const std::string& text) override { clipboard = text; }
  std::string Id() override { return id; }
  std::string Language() override { return language; }

protected:
  bool Open(const std::string& address) override {
    openedLinks.push_back(address);
    return true;
  }
};

Device& ThisDevice();
void SetDevice(std::unique_ptr<Device> device);  // none: the real one

// A player's folder counts as a device with an id of its own, so that two players on one machine differ. Where one has
// played before that was so, he keeps the machine's.
void UseDeviceOf(const std::filesystem::path& folder);
