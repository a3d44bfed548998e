// For tests of what the player has and does: User() is a new player's, with a store of its own.
//
//   class Gears : public PlayerTest {};
//   TEST_F(Gears, AreSold) {
//     user.gears.ReceiveGear(GearID::RARE_1_HEAD, 2);
//     GoTo(DateTime(2024, 5, 16));  // the server's clock, and what a new day brings
//     Restart();                    // everything was saved
//   }
#pragma once
#include <filesystem>

#include "data/user_data.h"
#include "engine_fixture.h"

class PlayerTest : public EngineTest {
protected:
  PlayerTest();  // Wednesday, 15 May 2024; the server's time is not known
  ~PlayerTest() override;

  void GoTo(DateTime now);
  void Restart();  // saves and starts the game again
  void Crash();    // starts it again with what was saved so far

  static void KeepManagers();  // which the title screen makes for all that follow: screens, effects, sounds

  std::filesystem::path folder;
  UserData& user = User();
};
