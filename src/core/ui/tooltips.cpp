#include "core/ui/tooltips.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "core/scenes.h"
#include "engine/ui/costs.h"

COMPONENT(Tooltips)

namespace {
constexpr Vec2 kTooltipMargin{28, 22};  // between the text and the bubble's edge
constexpr float kFromEdge = 10;         // of the screen
constexpr float kFromWidget = 8;        // of which it tells
constexpr float kFromFinger = 60;       // where that is as large as the screen
constexpr float kSeconds = 5;           // over what goes on meanwhile, or longer
constexpr float kReadInSecond = 18;     // of a text's height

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
  subject.clear();
  if (tapped) subject.push_back(tapped->object);
  tell = nullptr;
  textContent->text = content;
  textContent->align = align;
  closesAt = std::numeric_limits<double>::infinity();
  if (IsInBattle()) closesAt = Time::real + std::max(kSeconds, textContent->Size().y / kReadInSecond);
  isShowDone = false;
  object.Hide();
  object.Show();
  Place();
  AtEndOfFrame([this] { isShowDone = true; });
}

void Tooltips::Follow(const Teller& teller, const std::vector<Ref<Object>>& shown) {
  const bool isClosing = object.Shown() && caller && caller == FindTouchable(LastTouch());
  const std::string now = teller();
  if (now.empty()) return Close();
  Show(now, TextAlign::CENTER);
  if (isClosing) return;
  tell = teller;
  closesAt = Time::real + kSeconds;
  subject = shown;
  Place();
}

void Tooltips::OnFrame() {
  const bool isGone = std::ranges::none_of(subject, [](const Ref<Object>& part) { return part && part->Shown(); });
  if (Time::real >= closesAt || (isGone && !subject.empty())) return Close();
  if (!tell) return;
  const std::string now = tell();
  if (now.empty()) return Close();
  if (now == textContent->text) return;
  textContent->text = now;
  Place();
}

void Tooltips::OnCreate() {
  FingerReleased().Connect(*this, [this](const Finger&) {
    if (isShowDone) Close();
  });
}

// Above what the player wants to see, below it where there's no room.
float Tooltips::HeightFor(float half, float most, float finger) const {
  std::optional<Box> seen;
  for (const Ref<Object>& part : subject)
    if (part) seen = seen ? seen->With(RoomOf(*part, object)) : RoomOf(*part, object);
  if (!seen) return finger;
  const float above = seen->high.y + kFromWidget + half, below = seen->low.y - kFromWidget - half;
  if (above <= most) return above;
  return below >= -most ? below : finger + kFromFinger + half;
}

void Tooltips::Place() {
  const Vec2 size = textContent->Size() + kTooltipMargin * 2;
  const Vec2 room = View::Half() * kUnitsInWorldUnit - size * .5f - Vec2{kFromEdge, kFromEdge};
  const Vec2 finger = PlaceOn(object, LastTouch());
  bgText->size = size;
  const float y = HeightFor(size.y / 2, room.y, finger.y);
  bgText->object.position = {std::clamp(finger.x, -room.x, room.x), std::clamp(y, -room.y, room.y)};
  textContent->object.position = textContent->Middle() * -1;
}
