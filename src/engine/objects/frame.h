// The frame and the scenes.
#pragma once
#include <string>

#include "engine/objects/signal.h"

class Object;

// One whole frame, in this order: physics steps with their contacts, input, OnFrame, due routines, tweens, clips and
// their marks, OnLateFrame, the picture, end-of-frame actions, a requested scene or else memory of what was destroyed.
void RunFrame();

void LoadScene(const std::string& name);  // content/scenes/<name>.json, at the end of this frame
const std::string& SceneName();           // already the new one while its objects are created
int ScenesBegun();                        // one that is loaded again begins anew
Signal<>& SceneEnded();                   // the old objects are gone, the new ones not yet there
Signal<>& SceneLoaded();                  // all new objects are created and enabled; they have not started

// What else takes part in each frame: the window reads its events, the picture is drawn. Null when headless.
struct FrameParts {
  std::function<void()> input, draw;
  std::function<bool(const Object*, float)> paintAhead;
};
void SetFrameParts(FrameParts parts);

// What a screen needs can be painted while it is still faded out or hidden: call this every frame until it says true.
// It takes about so many milliseconds, and none when headless.
bool PaintAhead(const Object& shown, float milliseconds);
bool PaintAhead(float milliseconds);  // all that shows, or will once what covers it has gone

// For tests: nothing is left, not even what is kept; clocks and chance are as at the start.
void ResetEngine();
