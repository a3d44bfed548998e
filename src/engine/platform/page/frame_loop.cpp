// On a page the browser calls for frames, and tells when a phone shows or hides the game.
#include <emscripten.h>
#include <emscripten/html5.h>

#include "engine/app/window_events.h"
#include "engine/app/window_game.h"
#include "engine/draw/view.h"
#include "engine/objects/clock.h"
#include "engine/ui/input.h"

extern "C" {
void TellFrame();  // library.js
void FillSound();
void TellEnd();
void NoteHidden();  // uptime.cpp
void NoteSeenAgain();
}

namespace {
std::unique_ptr<WindowGame>& Game() {
  static auto& game = *new std::unique_ptr<WindowGame>;
  return game;
}

// Who holds a slow phone wants it to stay cool: half as many pictures will do. The game itself goes on as everywhere.
class Effort {
public:
  void Add(double milliseconds) {  // of a picture
    // The browser's threads are busy for three times as long again. So 60 of these a second keep a third of a core
    // busy: a phone grows warm, and soon can't hold them.
    constexpr double kLong = 1.4;
    constexpr double kLast = 60;
    const double ofOneFrame = isGreat ? milliseconds / 1.5 : milliseconds;  // one of half as many holds two
    often += ((ofOneFrame > kLong) - often) / kLast;
    isGreat = often > (isGreat ? .3 : .5);
  }
  bool IsGreat() const { return isGreat; }

private:
  double often = 0;  // the share of long ones among the last
  bool isGreat = false;
} effort;

bool Step(double, void*);
void AwaitFrame(void* = nullptr) { emscripten_request_animation_frame(Step, nullptr); }

bool Step(double, void*) {
  constexpr double kRest = 1000 / 30. * .85;  // milliseconds from picture to picture; displays are never quite on time
  const double start = emscripten_get_now(), played = Time::real;
  const bool goesOn = Game()->Step();
  const double took = emscripten_get_now() - start;
  // Fast displays call more often than the game has frames. Until the next one it hasn't heard what was typed.
  const bool isNew = Time::real > played;
  if (isNew) {
    effort.Add(took);
    TellFrame();
    FillSound();
  }
  if (!goesOn) {
    Game() = nullptr;
    TellEnd();
  } else if (isNew && effort.IsGreat() && !Game()->IsPainting()) {
    // Frames that show nothing new are work for the browser, too.
    emscripten_set_timeout(AwaitFrame, std::max(0., kRest - took), nullptr);
  } else {
    AwaitFrame();
  }
  return true;
}
}  // namespace

void PlayToTheEnd(std::unique_ptr<WindowGame> game) {
  Game() = std::move(game);
  AwaitFrame();
}

extern "C" EMSCRIPTEN_KEEPALIVE const char* ShownSceneName() { return ShownScene().c_str(); }
extern "C" EMSCRIPTEN_KEEPALIVE float SideWidth() { return View::side; }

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
  if (Game()) Game()->PlayAhead(false);
}

// A canvas that changes its size has lost its picture, and shows that before the next frame is due.
extern "C" EMSCRIPTEN_KEEPALIVE void ShowAgain() {
  if (!Game()) return;
  Game()->PlayAhead(true);
  TellFrame();
}
