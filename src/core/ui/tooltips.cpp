#include "core/ui/tooltips.h"

#include <algorithm>

#include "engine/ui/costs.h"

COMPONENT(Tooltips)

namespace {
constexpr Vec2 kTooltipMargin{28, 22};  // between the text and the bubble's edge
constexpr float kFromEdge = 10;         // of the screen
constexpr float kFromWidget = 8;        // of which it tells
constexpr float kFromFinger = 60;       // where that is as large as the screen

// Above the widget that was tapped, below it where there's no room: it tells of what the player wants to see.
float HeightFor(const Object& bubble, const Touchable* tapped, float half, float most, float finger) {
  if (!tapped) return finger;
  const Box widget = RoomOf(tapped->object, bubble);
  const float above = widget.high.y + kFromWidget + half, below = widget.low.y - kFromWidget - half;
  if (above <= most) return above;
  return below >= -most ? below : finger + kFromFinger + half;
}

// Who taps something that he knows to be there means it. But nobody pays for what he can't see.
class TooltipBubble : public Touchable {
public:
  void OnTap(const Finger& finger) override {
    object.FindAbove<Tooltips>()->Close();
    Touchable* covered = FindTouchable(finger.pixel);
    if (covered && !Costs::AreOn(*covered)) covered->OnTap(finger);
  }
};
COMPONENT(TooltipBubble)
}  // namespace

void Tooltips::Show(const std::string& content, TextAlign align) {
  Touchable* tapped = FindTouchable(LastTouch());
  if (object.Shown() && tapped && caller == tapped) return;  // this tap closes it
  caller = tapped;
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
  bgText->size = size;
  const float y = HeightFor(object, caller.Get(), size.y / 2, room.y, finger.y);
  bgText->object.position = {std::clamp(finger.x, -room.x, room.x), std::clamp(y, -room.y, room.y)};
  textContent->object.position = textContent->Middle() * -1;
}
