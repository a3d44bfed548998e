// What fingers, keys and the phone do. It is told in the next frame's input phase, in the order in which it came; a
// window and a playthrough give it the same way.
#pragma once
#include <string>

#include "engine/base/enums.h"
#include "engine/base/vec2.h"

ENUM(EditKey, ERASE, LEFT, RIGHT, START, END, ENTER)

void TouchDown(Vec2 pixel);
void TouchMove(Vec2 pixel);
void TouchUp(Vec2 pixel);
void PressBack();                        // the phone's back key, Escape on a desktop
void TypeText(const std::string& text);  // into the input field that was tapped
void PressEditKey(EditKey key);
void LeaveApp();     // to the background ...
void ReturnToApp();  // ... and back

void TellInput();  // once a frame
