// On a page the browser calls for frames, and tells when a phone shows or hides the game.
#include <emscripten.h>

#include "engine/app/window_events.h"
#include "engine/app/window_game.h"
#include "engine/objects/clock.h"
#include "engine/ui/input.h"

extern "C" {
void TellFrame(double milliseconds);  // library.js
void TellEnd();
void NoteHidden();  // uptime.cpp
void NoteSeenAgain();
}

namespace {
std::unique_ptr<WindowGame>& Game() {
  static auto& game = *new std::unique_ptr<WindowGame>;
  return game;
}

void Step() {
  const double start = emscripten_get_now(), played = Time::real;
  const bool goesOn = Game()->Step();
  // Fast displays call more often than the game has frames. Until the next one it hasn't heard what was typed.
  if (Time::real > played) TellFrame(emscripten_get_now() - start);
  if (goesOn) return;
  emscripten_cancel_main_loop();
  Game() = nullptr;
  TellEnd();
}
}  // namespace

void PlayToTheEnd(std::unique_ptr<WindowGame> game) {
  Game() = std::move(game);
  emscripten_set_main_loop(Step, 0, false);
}

// A hidden page gets no more frames: all that is to be done before happens here.
extern "C" EMSCRIPTEN_KEEPALIVE void HideGame() {
  if (!Game()) return;
  NoteHidden();
  SetAppAway(true);
  Game()->Rest();
}
extern "C" EMSCRIPTEN_KEEPALIVE void ShowGame() {
  if (!Game()) return;
  NoteSeenAgain();
  SetAppAway(false);
  Game()->GoOn();
}

// Phones show a keyboard, open a link or copy a text only within the touch that asks for it. So that one is answered at
// once instead of in the next frame.
extern "C" EMSCRIPTEN_KEEPALIVE void AnswerTouch() {
  if (Game()) Game()->PlayAhead();
}
