// For tests of turn-based battles, with real heroes in the real scene. The same teams fight the same battle each time.
//   BaseModeTB& mode = Begin({DALTON}, {MAREK, LILY});
#pragma once
#include "player_fixture.h"
#include "tools/duels.h"

class DuelTest : public PlayerTest {
protected:
  DuelTest() { KeepManagers(); }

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
