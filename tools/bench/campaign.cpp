#include <malloc.h>

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "bench.h"
#include "bench_player.h"
#include "core/audio_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"
#include "engine/draw/screen.h"
#include "engine/objects/frame.h"
#include "tools/lane_player.h"

namespace {
constexpr int kFirstStage = 101, kLateStage = 839;

// The same stage is the same battle each time. `play` runs each of its frames.
void PlayStage(int stageId, const std::function<void(int frame)>& play = [](int) { RunFrame(); }) {
  User().campaign.currentStageId = DynamicValue::Instance().lastPlayedCampaignStage = stageId;
  LoadScene("Game");
  RunFrame();
  chance.Seed(7);
  RunFrame();
  const Ref<BaseMode> mode = GameController::Instance()->mode;
  for (int frame = 0; !mode->isEndMode; ++frame) {
    if (frame % 60 == 0) CastSkills();
    play(frame);
  }
}

// How many times faster than on the screen: a bot plays whole campaigns.
double Speed() {
  const double start = Time::now;
  const double seconds = Milliseconds([] { PlayStage(kLateStage); }) / 1000;
  return (Time::now - start) / seconds;
}

// Sprites, sounds and pools are there after two battles; no later one may keep anything.
double MegabytesKept() {
  const auto used = [] { return double(mallinfo2().uordblks) / 1e6; };
  PlayStage(kFirstStage), PlayStage(kFirstStage);
  const double before = used();
  for (int battle = 2; battle < 10; ++battle) PlayStage(kFirstStage);
  return used() - before;
}

// Without a graphics card. Some frames in a row are drawn twice a second: their median is free of the machine's
// hiccups.
double BusiestFrame() {
  constexpr int kHalfASecond = 30, kInARow = 9;
  Screen screen({.software = true});
  std::vector<double> row;
  double busiest = 0;
  PlayStage(kLateStage, [&](int frame) {
    if (frame % kHalfASecond >= kInARow) return RunFrame();
    row.push_back(Milliseconds([&screen] {
      RunFrame();
      screen.Draw();
    }));
    if (row.size() == kInARow) busiest = std::max(busiest, Median(std::exchange(row, {})));
  });
  return busiest;
}

const Measurement kCampaign("campaign", [](const Words&) {
  const BenchPlayer player;
  Object::Create("audio").Add<AudioManager>().object.Keep();
  Print("what eight more battles keep", std::abs(MegabytesKept()), "MB", {.atMost = 0.1});
  GrowTo(TeamThatKeptUp(kLateStage));
  Print("a late stage without a window", Median(5, Speed), "times faster", {.atLeast = 1000});
  Print("the busiest frame of a late stage", BusiestFrame(), "ms", {.atMost = 10});
});
}  // namespace
