// Turn-based battles for tests and measurements, with real heroes in the real scene. The same teams fight the same
// battle each time:
//   const BaseModeTB& mode = BeginDuel(GrownTeam({HeroID::DALTON}), GrownTeam({HeroID::MAREK, HeroID::LILY}));
#pragma once
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/controller/game_controller_tb.h"
#include "data/modes/dynamic_value.h"
#include "engine/base/random.h"

// They know all their skills, and stand from the front to the back.
inline TeamDataTB GrownTeam(const std::vector<HeroID>& heroes, int signatureItemLevel = 0) {
  TeamDataTB team;
  for (const HeroID id : heroes) {
    BattleHeroData hero;
    hero.id = id;
    hero.quality = Quality::LEGENDARY;
    hero.level = 100;
    hero.signatureItemLevel = signatureItemLevel;
    team.slots.push_back({.slotIndex = int(team.slots.size()), .heroData = hero});
  }
  return team;
}

inline BaseModeTB& BeginDuel(const TeamDataTB& ours, const TeamDataTB& theirs, GameMode played = GameMode::TOWER) {
  DynamicValue& battle = DynamicValue::Instance();
  battle.curGameMode = played;
  battle.teamA = ours;
  battle.teamB = theirs;
  LoadScene("GameTB");
  RunFrame();  // the last one of the old scene
  chance.Seed(7);
  RunFrame(), RunFrame();
  return *GameControllerTB::Instance()->mode;
}
