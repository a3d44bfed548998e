// The events' screens while most moves on them, drawn without a graphics card.
#include "bench.h"
#include "data/user_data.h"
#include "engine/draw/screen.h"
#include "engine/objects/frame.h"
#include "engine/platform/store.h"
#include "events/pool_party/pool_machine.h"
#include "events/slot_machine/slot_machine_column.h"

namespace {
double MedianFrame(Screen& screen, int frames) {
  return Median(frames, [&] {
    return Milliseconds([&] {
      RunFrame();
      screen.Draw();
    });
  });
}

const Measurement kBalls("balls", [](const Words&) {
  Screen screen({.inWindow = false});
  for (const char* manager : {"config/game_config", "ui/ui_manager"}) Object::Instantiate(manager);
  for (int row = 0; row < 7; ++row)
    for (int column = -2; column <= 2; ++column)
      User().events.poolParty.boardProgression.push_back({row % 4, float(column) * .8f, float(row) * .7f - 2});
  Object& party = Object::Instantiate("ui/ui_event_pool_party");
  MedianFrame(screen, 30);  // all is painted
  party.FindBelow<PoolMachine>().front()->Play();
  Print("a frame of the full ball machine, shaken", MedianFrame(screen, 200), "ms", {.atMost = 10});
  ResetEngine();
  User().events.poolParty.boardProgression.clear();
});

const Measurement kReels("reels", [](const Words&) {
  const auto folder = std::filesystem::temp_directory_path() / "fellmarch_bench_reels";
  OpenPlayerStore(folder);  // the screen reads a preference
  Screen screen({.inWindow = false});
  for (const char* manager : {"config/game_config", "ui/ui_manager"}) Object::Instantiate(manager);
  const auto reels = Object::Instantiate("ui/ui_event_slot_machine").FindBelow<SlotMachineColumn>();
  for (SlotMachineColumn* reel : reels) reel->StartRun({0, 1, 2}, .3f);  // slowly, to last through all frames
  MedianFrame(screen, 90);                                               // all is painted
  Print("a frame of the spinning reels", MedianFrame(screen, 200), "ms", {.atMost = 10});
  ResetEngine();
  ClosePlayerStore();
  std::filesystem::remove_all(folder);
});
}  // namespace
