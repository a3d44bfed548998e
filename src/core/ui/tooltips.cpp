#include "core/ui/tooltips.h"

#include <algorithm>

COMPONENT(Tooltips)

namespace {
constexpr Vec2 kTooltipMargin{28, 22};  // between the text and the bubble's edge
constexpr float kFromEdge = 10;         // of the screen
constexpr float kFromFinger = 50;       // so that the finger does not cover it
}  // namespace

void Tooltips::Show(const std::string& content, TextAlign align) {
  textContent->text = content;
  textContent->align = align;
  isShowDone = false;
  object.Hide();
  object.Show();
  Place();
  AtEndOfFrame([this] { isShowDone = true; });
}

void Tooltips::OnCreate() {
  FingerReleased().Connect(*this, [this](const Finger&) {
    if (isShowDone) Close();
  });
}

void Tooltips::Place() {
  const Vec2 size = textContent->Size() + kTooltipMargin * 2;
  const Vec2 room = View::Half() * kUnitsInWorldUnit - size * .5f - Vec2{kFromEdge, kFromEdge};
  const Vec2 finger = PlaceOn(object, LastTouch());
  const float away = size.y / 2 + kFromFinger;
  const float y = finger.y + away <= room.y ? finger.y + away : finger.y - away;
  bgText->size = size;
  bgText->object.position = {std::clamp(finger.x, -std::max(0.f, room.x), std::max(0.f, room.x)), y};
  textContent->object.position = textContent->Middle() * -1;
}
