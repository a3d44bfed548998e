#include "engine/ui/swipe.h"

#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "engine/ui/button.h"

COMPONENT(Swipe)

namespace {
constexpr float kTurns = 60;       // canvas units; less was no swipe
constexpr float kComesFrom = 240;  // the next one, from the other side
constexpr float kGone = 600;       // it fades on the way there
constexpr float kReturns = 12;     // a second
}  // namespace

void Swipe::OnDisable() {
  aside = 0;
  isDragged = false;
}

void Swipe::OnFrame() {
  if (isDragged || aside == 0) return;
  aside *= std::exp(-kReturns * Time::realFrame);
  if (std::abs(aside) < .5f) aside = 0;
}

void Swipe::Change(DrawState& state) const {
  state.at += (Vec2{aside, 0} * state.scale).Turned(state.angle);
  state.alpha *= std::max(0.f, 1 - std::abs(aside) / kGone);
}

void Swipe::OnDrop(const Finger& finger) {
  isDragged = false;
  if (std::abs(aside) < kTurns) return;
  Object& arrow = object.Parent()->Part(aside > 0 ? "btPrev" : "btNext");
  if (!arrow.Shown()) return;
  aside = std::copysign(kComesFrom, -aside);
  arrow.Get<Button>().OnTap(finger);
}
