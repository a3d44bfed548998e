/*
 * Shrinks a button under the finger, lets it rise afterwards and tells a tap from a hold. OnPress
 * and OnRelease set isPressed and squash, which Change turns into the drawn state. With whenHeld
 * set, half a second's press runs that action, and OnTap passes over a tap that lasted as long.
 */
#include "engine/ui/button.h"

#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "engine/ui/image.h"
#include "engine/ui/widget_sound.h"

COMPONENT(Button)

namespace {
constexpr float kGivesWay = .04f;   // of its size
constexpr float kSinks = 6;         // units, with a picture whose lip is that much lower
constexpr float kComesBack = .15f;  // seconds
constexpr float kHeld = .5f;        // seconds; less is a tap
}  // namespace

void Button::ShowPressed(bool on) {
  isPressed = on;
  Image* image = pressed.empty() ? nullptr : object.Find<Image>();
  if (!image) return;
  const std::size_t colours = image->sprite.find('?');
  // Keeps the colours of the normal picture: whatever follows its question mark is put behind the
  // pressed one's name.
  image->instead = on ? pressed + (colours == std::string::npos ? "" : image->sprite.substr(colours)) : "";
}

void Button::OnDisable() {
  ShowPressed(false);
  squash = 0;
}

void Button::OnPress(const Finger&) {
  if (!interactable) return;
  ShowPressed(true);
  squash = 1;
  // After a second press within half a second, the first timer finds a newer count and does
  // nothing.
  if (whenHeld)
    AfterReal(kHeld, [this, press = ++presses] {
      const Action action = whenHeld;  // it may load something else meanwhile
      if (isPressed && press == presses && action) action();
    });
}

void Button::OnRelease(const Finger&) {
  if (!isPressed) return;
  ShowPressed(false);
  // A new press during the rise keeps its own squash of 1.
  const auto rise = [this](float part) {
    if (!isPressed) squash = 1 - part;
  };
  Animate(object, kComesBack, rise, {.ease = Ease::OUT_BACK, .realTime = true});
}

void Button::OnTap(const Finger& finger) {
  if (!interactable) return refused();
  if (whenHeld && Time::Reached(finger.seconds, kHeld)) return;
  PlayWidgetSound(sound);
  clicked();
}

void Button::Change(DrawState& state) const {
  if (isPressed && !pressed.empty()) state.at += (Vec2{0, -kSinks} * state.scale).Turned(state.angle);
  state.scale = state.scale * (1 - kGivesWay * squash);
  state.isGrey |= !interactable;
}
