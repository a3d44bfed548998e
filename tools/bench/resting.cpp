// What the processor does while a player only looks: at the home screen, where a fight goes on, and at the result of a
// won battle.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "bench.h"
#include "bench_player.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"

namespace {
void Rest(int seconds) {
  for (int i = 0; i < seconds * Time::rate; ++i) RunFrame();
}

void PrintSpeed(const std::string& what, double atLeast) {
  constexpr int kSeconds = 20;
  Rest(5);  // all that moves when it opens has come to rest
  const auto speed = [] { return kSeconds * 1000 / Milliseconds([] { Rest(kSeconds); }); };
  Print(what, Fastest(99, speed), "times faster", {.atLeast = atLeast});
}

const Measurement kResting("resting", [](const Words&) {
  const BenchPlayer player;
  for (const char* services : {"config/game_server", "config/outside_services"}) Object::Instantiate(services).Keep();
  player.JoinHeroes();
  User().profile.CompleteAllTutorials();
  LoadScene("Home");
  PrintSpeed("the home screen without a window", 2250);

  DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN;
  LoadScene("Game");
  Rest(1);
  GameController::Instance()->mode->EndGame(true);
  PrintSpeed("a victory's result", 6500);
});
}  // namespace
