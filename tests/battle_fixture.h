// For tests that fight campaign stages: BaseMode& mode = Begin(101);  The same stage is the same battle each time.
#pragma once
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/audio_manager.h"
#include "data/dynamic_value.h"
#include "engine/base/random.h"
#include "player_fixture.h"

class BattleTest : public PlayerTest {
protected:
  BattleTest() {
    for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
      Object::Instantiate(manager).Keep();
    Object::Create("audio").Add<AudioManager>().object.Keep();
  }

  BaseMode& Begin(int stage) {
    DynamicValue::Instance().lastPlayedCampaignStage = stage;
    LoadScene("Game");
    Frames(1);  // the last one of the old scene
    chance.Seed(7);
    Frames(2);
    return *GameController::Instance()->mode;
  }
};
