// A game that is measured as a player sees it.
#pragma once
#include "engine/draw/screen.h"
#include "engine/objects/frame.h"
#include "engine/ui/input.h"

// Until SetFrameParts({}), which must come before the screen's end.
inline void PlayOn(Screen& screen) {
  SetFrameParts({.input = TellInput,
                 .draw = [&screen] { screen.Draw(); },
                 .paintAhead = [&screen](const Object* shown, float most) { return screen.PaintAhead(shown, most); }});
}
