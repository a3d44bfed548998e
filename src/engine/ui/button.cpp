#include "engine/ui/button.h"

#include "engine/objects/model.h"
#include "engine/ui/widget_sound.h"

COMPONENT(Button)

namespace {
constexpr float kGivesWay = .05f;   // of its size
constexpr float kComesBack = .15f;  // seconds
}  // namespace

void Button::SetInteractable(bool on) { interactable = on; }

void Button::OnDisable() {
  isPressed = false;
  squash = 0;
}

void Button::OnPress(const Finger&) {
  if (!interactable) return;
  isPressed = true;
  squash = 1;
}

void Button::OnRelease(const Finger&) {
  if (!std::exchange(isPressed, false)) return;
  const auto rise = [this](float part) {
    if (!isPressed) squash = 1 - part;
  };
  Animate(object, kComesBack, rise, {.ease = Ease::OUT_BACK, .realTime = true});
}

void Button::OnTap(const Finger&) {
  if (!interactable) return;
  PlayWidgetSound(sound);
  clicked();
}

void Button::Change(DrawState& state) const { state.scale = state.scale * (1 - kGivesWay * squash); }
