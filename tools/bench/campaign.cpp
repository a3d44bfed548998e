#include <malloc.h>

#include <filesystem>

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/base_enemy.h"
#include "bench.h"
#include "core/audio_manager.h"
#include "data/dynamic_value.h"
#include "data/user_data.h"
#include "engine/draw/screen.h"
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

// Sprites, sounds and pools are there after two battles; no later one may keep anything.
double MegabytesKept() {
  const auto used = [] { return double(mallinfo2().uordblks) / 1e6; };
  PlayStage(101), PlayStage(101);
  const double before = used();
  for (int battle = 2; battle < 10; ++battle) PlayStage(101);
  return used() - before;
}

// Four heroes against thirty, all in view, without a graphics card.
double CrowdedFrame() {
  constexpr int kEnemies = 30, kRow = 6;
  UserData& user = GameData::userData;
  SaveTeamData team = user.profile.GetLastPlayedTeam();
  for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL, HeroID::BRUN, HeroID::MAREK}) {
    user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
    team.heroes[int(team.heroes.size())] = hero;
  }
  user.profile.SaveLastPlayedTeam(team);

  Screen screen({.inWindow = false});
  LoadScene("Game");
  RunFrame(), RunFrame();
  BaseMode& mode = *GameController::Instance()->mode;
  for (int i = 0; i < kEnemies; ++i)
    BaseEnemy::Spawn(EnemyID::STREET_5_TANK, mode.object,
                     {.place = {float(i % kRow) - 2.5f, float(i / kRow)}, .level = 100});
  const auto frame = [&screen] {
    return Milliseconds([&screen] {
      RunFrame();
      screen.Draw();
    });
  };
  for (int i = 0; i < 30; ++i) frame();
  return Median(60, frame);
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
  Print("what eight more battles keep", std::abs(MegabytesKept()), "MB", {.atMost = 0.1});
  Print("a frame of four heroes against thirty", CrowdedFrame(), "ms", {.atMost = 10});
  ResetEngine();
  ClosePlayerStore();
  std::filesystem::remove_all(folder);
});
}  // namespace
