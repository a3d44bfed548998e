#include "engine/app/window_events.h"

#include <SDL.h>

#include "engine/draw/view.h"
#include "engine/ui/input.h"

namespace {
Vec2 ToPixels(int x, int y, std::uint32_t windowId) {  // a window may have several pixels where the mouse has one
  int width = 1, height = 1;
  SDL_GetWindowSize(SDL_GetWindowFromID(windowId), &width, &height);
  const Vec2 whole = View::pixels + Vec2{2 * View::side, 0};
  return Vec2{float(x) / float(width), float(y) / float(height)} * whole - Vec2{View::side, 0};
}

void TakeKey(SDL_Keycode key) {
  switch (key) {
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

void TakeWindowChange(std::uint8_t change) {  // a phone tells the same as SDL_APP_... events
  if (change == SDL_WINDOWEVENT_MINIMIZED) LeaveApp();
  if (change == SDL_WINDOWEVENT_RESTORED) ReturnToApp();
}
}  // namespace

bool TakeWindowEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT: return false;
      case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT)
          TouchDown(ToPixels(event.button.x, event.button.y, event.button.windowID));
        break;
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
          TouchUp(ToPixels(event.button.x, event.button.y, event.button.windowID));
        break;
      case SDL_MOUSEMOTION: TouchMove(ToPixels(event.motion.x, event.motion.y, event.motion.windowID)); break;
      case SDL_KEYDOWN: TakeKey(event.key.keysym.sym); break;
      case SDL_TEXTINPUT: TypeText(event.text.text); break;
      case SDL_APP_WILLENTERBACKGROUND: LeaveApp(); break;
      case SDL_APP_DIDENTERFOREGROUND: ReturnToApp(); break;
      case SDL_WINDOWEVENT: TakeWindowChange(event.window.event); break;
      default: break;
    }
  }
  return true;
}
