// For tests that fight campaign stages: BaseMode& mode = Begin(101);  The same stage is the same battle each time.
#pragma once
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/random.h"
#include "player_fixture.h"

class BattleTest : public PlayerTest {
protected:
  int seed = 7;  // of the battles

  BattleTest() { KeepManagers(); }

  BaseMode& Begin(int stage) {
    DynamicValue::Instance().lastPlayedCampaignStage = stage;
    LoadScene("Game");
    Frames(1);  // the last one of the old scene
    chance.Seed(std::uint64_t(seed));
    Frames(2);
    return *GameController::Instance()->mode;
  }
  // A late stage, with heroes who have learned all that their level allows.
  BaseMode& BeginWithTeam(const std::vector<HeroID>& heroes, int level = 181) {
    SaveTeamData team;
    for (const HeroID id : heroes) {
      user.heroes.ReceiveHero(id, Quality::LEGENDARY, level);
      team.heroes[int(team.heroes.size())] = id;
    }
    user.profile.SaveLastPlayedTeam(team);
    user.campaign.currentStageId = 820;
    return Begin(820);
  }
};
