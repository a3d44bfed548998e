// For tests of turn-based battles, with real heroes in the real scene: BaseModeTB& mode = Begin({DALTON}, {MAREK,
// LILY}); The same teams fight the same battle each time.
#pragma once
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/controller/game_controller_tb.h"
#include "core/audio_manager.h"
#include "data/dynamic_value.h"
#include "engine/base/random.h"
#include "player_fixture.h"

class DuelTest : public PlayerTest {
protected:
  DuelTest() {
    for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
      Object::Instantiate(manager).Keep();
    Object::Create("audio").Add<AudioManager>().object.Keep();
  }

  // Grown enough for all their skills; they stand from the front to the back.
  static TeamDataTB Team(const std::vector<HeroID>& heroes) {
    TeamDataTB team;
    for (const HeroID id : heroes) {
      BattleHeroData hero;
      hero.id = id;
      hero.quality = Quality::LEGENDARY;
      hero.level = 100;
      team.slots.push_back({.slotIndex = int(team.slots.size()), .heroData = hero});
    }
    return team;
  }

  BaseModeTB& Begin(const TeamDataTB& ours, const TeamDataTB& theirs, GameMode played = GameMode::TOWER) {
    DynamicValue& battle = DynamicValue::Instance();
    battle.curGameMode = played;
    battle.teamA = ours;
    battle.teamB = theirs;
    LoadScene("GameTB");
    Frames(1);  // the last one of the old scene
    chance.Seed(7);
    Frames(2);
    return *GameControllerTB::Instance()->mode;
  }
  BaseModeTB& Begin(const std::vector<HeroID>& ours, const std::vector<HeroID>& theirs) {
    return Begin(Team(ours), Team(theirs));
  }

  // To its end; how it stands then.
  std::string Fight(BaseModeTB& mode) {
    for (int second = 0; second < 3000 && !mode.isEndGame; ++second) Play(1);
    EXPECT_TRUE(mode.isEndGame);
    std::string end = Format("round {0}:", mode.roundIndex + 1);
    for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes()) end += Format(" {0:0.0}", unit->hp);
    return end;
  }
};
