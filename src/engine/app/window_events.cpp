#include "engine/app/window_events.h"

#include <SDL.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/draw/view.h"
#include "engine/platform/device.h"
#include "engine/ui/input.h"

namespace {
Vec2 ToPixels(Vec2 share) {  // of the window, from its upper left corner
  return share * (View::pixels + Vec2{2 * View::side, 0}) - Vec2{View::side, 0};
}

Vec2 ToPixels(int x, int y, std::uint32_t windowId) {  // a window may have several pixels where the mouse has one
  int width = 1, height = 1;
  SDL_GetWindowSize(SDL_GetWindowFromID(windowId), &width, &height);
  return ToPixels({float(x) / float(width), float(y) / float(height)});
}

void TakeMouseButton(const SDL_MouseButtonEvent& button) {
  if (button.which == SDL_TOUCH_MOUSEID || button.button != SDL_BUTTON_LEFT) return;  // TakeFinger tells of touches
  const Vec2 pixel = ToPixels(button.x, button.y, button.windowID);
  button.type == SDL_MOUSEBUTTONDOWN ? TouchDown(pixel) : TouchUp(pixel);
}

void TakeMouseMotion(const SDL_MouseMotionEvent& motion) {
  if (motion.which != SDL_TOUCH_MOUSEID) TouchMove(ToPixels(motion.x, motion.y, motion.windowID));
}

void TakeWheel(const SDL_MouseWheelEvent& wheel) {
  TurnWheel(ToPixels(wheel.mouseX, wheel.mouseY, wheel.windowID), wheel.preciseY);
}

// Fingers are numbered from 0 as they come down, whatever the phone calls them.
void TakeFinger(const SDL_TouchFingerEvent& touch) {
  constexpr SDL_FingerID kLifted = -1;
  static std::vector<SDL_FingerID> fingers;
  const SDL_TouchDeviceType device = SDL_GetTouchDeviceType(touch.touchId);
  const bool isTouchpad = device == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || device == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE;
  if (isTouchpad) return;  // it moves the mouse
  const SDL_FingerID wanted = touch.type == SDL_FINGERDOWN ? kLifted : touch.fingerId;
  auto finger = std::find(fingers.begin(), fingers.end(), wanted);
  if (finger == fingers.end()) {
    if (touch.type != SDL_FINGERDOWN) return;
    finger = fingers.insert(fingers.end(), kLifted);
  }
  const int number = int(finger - fingers.begin());
  const Vec2 pixel = ToPixels({touch.x, touch.y});
  *finger = touch.type == SDL_FINGERUP ? kLifted : touch.fingerId;
  if (touch.type == SDL_FINGERDOWN) TouchDown(pixel, number);
  if (touch.type == SDL_FINGERMOTION) TouchMove(pixel, number);
  if (touch.type == SDL_FINGERUP) TouchUp(pixel, number);
}

void FollowKeyboard() {  // a phone's keyboard shows only while there is something to type into
  if (WantsText() == bool(SDL_IsTextInputActive())) return;
  WantsText() ? SDL_StartTextInput() : SDL_StopTextInput();
}

// Keyboards of other scripts name a key by their own letter: there it is the one where V stands on a Latin one.
bool IsV(const SDL_Keysym& pressed) {
  const bool isLatin = pressed.sym < 0x80;
  return isLatin ? pressed.sym == SDLK_v : pressed.scancode == SDL_SCANCODE_V;
}

void TakeKey(const SDL_Keysym& pressed) {
  if (IsV(pressed) && pressed.mod & (KMOD_CTRL | KMOD_GUI)) return TypeText(ThisDevice().ReadClipboard());
  switch (pressed.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return PressBack();
    case SDLK_BACKSPACE: return PressEditKey(EditKey::ERASE);
    case SDLK_LEFT: return PressEditKey(EditKey::LEFT);
    case SDLK_RIGHT: return PressEditKey(EditKey::RIGHT);
    case SDLK_HOME: return PressEditKey(EditKey::START);
    case SDLK_END: return PressEditKey(EditKey::END);
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return PressEditKey(EditKey::ENTER);
    default: return;
  }
}

bool isAway = false;

void TakeWindowChange(std::uint8_t change) {  // a phone tells the same as SDL_APP_... events
  if (change == SDL_WINDOWEVENT_MINIMIZED) SetAppAway(true);
  if (change == SDL_WINDOWEVENT_RESTORED || change == SDL_WINDOWEVENT_MAXIMIZED) SetAppAway(false);
}
}  // namespace

bool TakeWindowEvents() {
  FollowKeyboard();
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT: return false;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: TakeMouseButton(event.button); break;
      case SDL_MOUSEMOTION: TakeMouseMotion(event.motion); break;
      case SDL_MOUSEWHEEL: TakeWheel(event.wheel); break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: TakeFinger(event.tfinger); break;
      case SDL_KEYDOWN: TakeKey(event.key.keysym); break;
      case SDL_TEXTINPUT: TypeText(event.text.text); break;
      case SDL_APP_WILLENTERBACKGROUND: SetAppAway(true); break;
      case SDL_APP_DIDENTERFOREGROUND: SetAppAway(false); break;
      case SDL_WINDOWEVENT: TakeWindowChange(event.window.event); break;
      default: break;
    }
  }
  return true;
}

bool IsAppAway() { return isAway; }
void SetAppAway(bool away) {
  if (std::exchange(isAway, away) == away) return;
  away ? LeaveApp() : ReturnToApp();
}

bool WaitForReturn() {
  bool stays = true;
  while (isAway && stays) {
    SDL_WaitEvent(nullptr);
    stays = TakeWindowEvents();
  }
  return stays;
}
