// On a desktop the program itself waits for each frame.
#include <chrono>
#include <thread>

#include "engine/app/window_events.h"
#include "engine/app/window_game.h"

void PlayToTheEnd(std::unique_ptr<WindowGame> game) {
  while (game->Step()) {
    if (IsAppAway()) {
      game->Rest();
      if (!WaitForReturn()) return;
      game->GoOn();
    }
    if (game->IsPainting())  // more in a moment, perhaps: others paint beside the game
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    else
      std::this_thread::sleep_until(game->NextFrame());
  }
}
