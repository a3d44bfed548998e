// Shows a screen, a cell or a scene, to look at it while editing its file.
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "engine/base/program_help.h"
#include "engine/draw/frames.h"
#include "engine/draw/screen.h"
#include "engine/draw/view.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/objects/model.h"
#include "engine/platform/device.h"
#include "engine/platform/store.h"
#include "engine/ui/input.h"

namespace {
constexpr char kHelp[] = R"(screen_picture FILE OUT.png [--size 1080x1920] [--language th] [--window] [ACTION]...
Shows a screen, a cell or a scene as it looks after a second; FILE is ui/..., cells/... or scenes/...
  --window            draws it in a window, by the graphics card if there is one
What is done to it is done in this order; a tap that comes last is still held down in the picture.
  --wait SECONDS
  --tap X Y           places are in canvas units from the middle, y up
  --drag X Y X Y
  --type TEXT
)";

Vec2 ToPixel(const char* x, const char* y) {
  // From the middle with y up to the upper left corner with y down. On 720 x 1280 pixels with 2 to
  // a unit, 10 -20 becomes 380, 680.
  return View::pixels * .5f + Vec2{std::stof(x), -std::stof(y)} * View::PixelsInUnit();
}

void Play(float seconds) {
  // A part of a frame is dropped: at a rate of 60, .99 seconds are 59 frames.
  for (int i = 0; i < int(seconds * float(Time::rate)); ++i) RunFrame();
}

// As on a phone of that language, at the first start.
void SpeakLanguage(const std::string& code) {
  // main calls this before Open, so the device's language is set before the file's objects are
  // made. The store is one in the temporary folder.
  auto device = std::make_unique<DeviceStandIn>();
  device->language = code;
  SetDevice(std::move(device));
  OpenPlayerStore(std::filesystem::temp_directory_path() / "screen_picture");
  Object::Instantiate("config/languages").Keep();
}

void Open(const std::string& file) {
  // LoadScene gets the name without its folder: scenes/login becomes login.
  if (file.starts_with("scenes/")) return LoadScene(file.substr(7));
  Object* canvas = nullptr;
  // What is no screen gets a canvas to hang under.
  if (!file.starts_with("ui/")) {
    canvas = &Object::Create("canvas");
    canvas->Add<Canvas>();
  }
  Object::Instantiate(file, canvas);
}
}  // namespace

int main(int count, char** words) try {
  if (AsksForHelp(count, words, kHelp)) return 0;
  if (count < 3) throw std::runtime_error("screen_picture FILE OUT.png; FILE is ui/..., cells/... or scenes/...");
  ScreenOptions options{.inWindow = false};
  // Options are gathered ahead of the actions, wherever they stand, since the Screen needs them
  // when it is made. A size without any number leaves the default.
  for (int i = 3; i + 1 < count; ++i)
    if (std::string(words[i]) == "--size") std::sscanf(words[i + 1], "%dx%d", &options.width, &options.height);
  for (int i = 3; i < count; ++i) options.inWindow |= std::string(words[i]) == "--window";
  Screen screen(options);
  SetFrameParts({.input = TellInput});
  for (int i = 3; i + 1 < count; ++i)
    if (std::string(words[i]) == "--language") SpeakLanguage(words[i + 1]);
  Open(words[1]);
  Play(1);
  // One action after the other on the same running screen. An action with too few words behind it
  // is passed over.
  for (int i = 3; i < count; ++i) {
    const std::string word = words[i];
    if (word == "--wait" && i + 1 < count) Play(std::stof(words[i + 1]));
    if (word == "--type" && i + 1 < count) {
      TypeText(words[i + 1]);
      RunFrame();
    }
    if (word == "--tap" && i + 2 < count) {
      TouchDown(ToPixel(words[i + 1], words[i + 2]));
      // Holds the touch for a frame before it may be lifted.
      RunFrame();
      // Lifts only when another word follows the place: --tap 0 100 at the end stays down, while
      // --wait 1 behind it has the finger lifted first.
      if (i + 3 < count) TouchUp(ToPixel(words[i + 1], words[i + 2]));
      Play(.3f);
    }
    if (word == "--drag" && i + 4 < count) {
      // No frame runs between the three touches; the time played after them shows what they did.
      TouchDown(ToPixel(words[i + 1], words[i + 2]));
      TouchMove(ToPixel(words[i + 3], words[i + 4]));
      TouchUp(ToPixel(words[i + 3], words[i + 4]));
      Play(.3f);
    }
  }
  screen.SavePicture(words[2]);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
