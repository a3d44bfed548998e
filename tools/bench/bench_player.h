// For measurements of the real game: its managers, and a new player with a store of his own.
#pragma once
#include "bench.h"
#include "core/ids/heroes.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/engine.h"
#include "engine/platform/store.h"

class BenchPlayer {
public:
  BenchPlayer() {
    OpenPlayerStore(folder.path);
    for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
      Object::Instantiate(manager).Keep();
    User().Load();
  }
  ~BenchPlayer() {
    ResetEngine();
    ClosePlayerStore();
  }
  BenchPlayer(const BenchPlayer&) = delete;

  void JoinHeroes() const {  // they fight behind the home screen
    UserData& user = User();
    user.profile.userName = "Wrenna";
    SaveTeamData team;
    for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL, HeroID::BRUN, HeroID::MAREK}) {
      user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
      team.heroes[int(team.heroes.size())] = hero;
    }
    user.profile.SaveLastPlayedTeam(team);
  }

private:
  const BenchFolder folder{"player"};
};
