// The game in its window: frame after frame until the player leaves.
#pragma once
#include <chrono>

#include "engine/app/app.h"
#include "engine/draw/screen.h"

// Real time asks for frames: for each that is due, and after a hitch for some at once.
class Pace {
public:
  using Clock = std::chrono::steady_clock;

  int FramesDue();
  void PlayedAhead() { owed -= 1; }
  Clock::time_point NextFrame() const;
  void Restart() { *this = Pace(); }

private:
  Clock::time_point last = Clock::now();
  double owed = 1;
};

class WindowGame {
public:
  explicit WindowGame(const AppOptions& options);
  ~WindowGame();  // all is saved
  WindowGame(const WindowGame&) = delete;

  bool Step();                   // plays the frames that are due; false once the player has left
  void PlayAhead(bool isShown);  // one that is not due yet, for what can't wait
  bool IsPainting() const { return screen.IsPainting(); }  // then it has a use for the time until the next frame
  Pace::Clock::time_point NextFrame() const { return pace.NextFrame(); }

  // In the background it neither plays nor sounds. Before that it hears that it leaves.
  void Rest();
  void GoOn();

private:
  Screen screen;
  Pace pace;
  std::string lastScene;
  bool draws = true;

  void TakeEvents();
  void Draw();
};

const std::string& ShownScene();  // whose picture is in the window; empty before a new one's first

// Gives the game its frames. Where the program itself must not wait for them, this returns at once and the game goes
// on.
void PlayToTheEnd(std::unique_ptr<WindowGame> game);
