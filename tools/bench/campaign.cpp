#include <filesystem>

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "bench.h"
#include "core/audio_manager.h"
#include "core/dynamic_value.h"
#include "data/user_data.h"
#include "engine/objects/frame.h"
#include "engine/platform/store.h"

namespace {
void PlayStage(int stageId) {
  GameData::userData.campaign.currentStageId = DynamicValue::Instance().lastPlayedCampaignStage = stageId;
  LoadScene("Game");
  RunFrame(), RunFrame();
  const Ref<BaseMode> mode = GameController::Instance()->mode;
  while (!mode->isEndMode) RunFrame();
}

// How many times faster than on the screen: a bot plays whole campaigns.
double Speed() {
  const double start = Time::now;
  const double seconds = Milliseconds([] { PlayStage(101); }) / 1000;
  return (Time::now - start) / seconds;
}

const Measurement kCampaign("campaign", [](const Words&) {
  ResetEngine();
  const auto folder = std::filesystem::temp_directory_path() / "fellmarch_bench_campaign";
  std::filesystem::remove_all(folder);
  OpenPlayerStore(folder);
  for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
    Object::Instantiate(manager).Keep();
  Object::Create("audio").Add<AudioManager>().object.Keep();
  GameData::userData.Load();
  Print("a battle without a window", Median(5, Speed), "times faster", {.atLeast = 500});
  ResetEngine();
  ClosePlayerStore();
  std::filesystem::remove_all(folder);
});
}  // namespace
