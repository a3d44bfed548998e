// On a desktop the program itself waits for each frame.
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
    if (!game->IsPainting()) std::this_thread::sleep_until(game->NextFrame());
  }
}
