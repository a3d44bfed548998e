// The events' screens while most moves on them, drawn without a graphics card.
#include "bench.h"
#include "bench_player.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "engine/draw/screen.h"
#include "engine/objects/frame.h"
#include "events/pool_party/pool_machine.h"
#include "events/slot_machine/slot_machine_column.h"

namespace {
// Measures two event screens at their liveliest on a software-drawn screen. MedianFrame times the
// game's step and the drawing together and takes the median over the given number of frames. Both
// measurements call it twice: the first result is dropped, the second is judged against 10 ms.
double MedianFrame(Screen& screen, int frames) {
  return Median(frames, [&] {
    return Milliseconds([&] {
      RunFrame();
      screen.Draw();
    });
  });
}

const Measurement kBalls("balls", [](const Words&) {
  Screen screen({.software = true});
  const BenchPlayer player;
  // Seven rows of five make 35 balls, with x from -1.6 to 1.6 and y from -2 to 2.2. They are put
  // into the player's records before the screen is created.
  for (int row = 0; row < 7; ++row)
    for (int column = -2; column <= 2; ++column)
      User().events.Of<UserEventPoolParty>().boardProgression.push_back(
          {row % 4, float(column) * .8f, float(row) * .7f - 2});
  Object& party = Object::Instantiate("ui/ui_event_pool_party");
  MedianFrame(screen, 30);  // all is painted
  party.FindBelow<PoolMachine>().front()->Play();
  Print("a frame of the full ball machine, shaken", MedianFrame(screen, 200), "ms", {.atMost = 10});
});

const Measurement kReels("reels", [](const Words&) {
  Screen screen({.software = true});
  const BenchPlayer player;
  const auto reels = Object::Instantiate("ui/ui_event_slot_machine").FindBelow<SlotMachineColumn>();
  for (SlotMachineColumn* reel : reels) reel->StartRun({0, 1, 2}, .3f);  // slowly, to last through all frames
  MedianFrame(screen, 90);                                               // all is painted
  Print("a frame of the spinning reels", MedianFrame(screen, 200), "ms", {.atMost = 10});
});
}  // namespace
