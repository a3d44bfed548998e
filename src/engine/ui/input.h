// What fingers, keys and the phone do. It is told in the next frame's input phase, in the order in which it came; a
// window and a playthrough give it the same way.
#pragma once
#include <functional>
#include <string>

#include "engine/base/enums.h"
#include "engine/base/vec2.h"
#include "engine/objects/signal.h"

struct Finger;

ENUM(EditKey, ERASE, LEFT, RIGHT, START, END, ENTER)

void TouchDown(Vec2 pixel, int finger = 0);
void TouchMove(Vec2 pixel, int finger = 0);
void TouchUp(Vec2 pixel, int finger = 0);
void TurnWheel(Vec2 pixel, float steps);  // of a mouse; up is above 0
void PressBack();                         // the phone's back key, Escape on a desktop
void TypeText(const std::string& text);   // into the input field that was tapped
void PressEditKey(EditKey key);
void ReplaceText(const std::string& text);  // all of that field's, by a keyboard that edits it itself
Vec2 LastTouch();                           // the pixel where the last finger is, or was
bool IsTouched();                           // a finger is on the screen
bool WantsText();                           // a field is being typed into: a phone shows its keyboard
void LeaveApp();                            // to the background ...
void ReturnToApp();                         // ... and back

void TellInput();  // once a frame

// For whoever wants to know. A component that listens from OnEnable on hears them only while it is shown.
Signal<>& BackPressed();
void TakeBackKey(Component& by, std::function<void()> pressed);  // nobody else hears it as long as this one shows
Signal<>& AppLeft();
Signal<>& AppReturned();
Signal<const Finger&>& FingerPressed();  // anywhere, after the widget under it
Signal<const Finger&>& FingerReleased();
Signal<const std::string&>& TextTyped();
Signal<const std::string&>& TextReplaced();
Signal<EditKey>& EditKeyPressed();
