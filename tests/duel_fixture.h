// For tests of turn-based battles, with real heroes in the real scene: BaseModeTB& mode = Begin({DALTON}, {MAREK,
// LILY}); The same teams fight the same battle each time.
#pragma once
#include "core/audio_manager.h"
#include "player_fixture.h"
#include "tools/duels.h"

class DuelTest : public PlayerTest {
protected:
  DuelTest() {
    for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
      Object::Instantiate(manager).Keep();
    Object::Create("audio").Add<AudioManager>().object.Keep();
  }

  static TeamDataTB Team(const std::vector<HeroID>& heroes) { return GrownTeam(heroes); }

  BaseModeTB& Begin(const TeamDataTB& ours, const TeamDataTB& theirs, GameMode played = GameMode::TOWER) {
    return BeginDuel(ours, theirs, played);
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
