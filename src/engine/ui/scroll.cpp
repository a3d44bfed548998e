#include "engine/ui/scroll.h"

#include <algorithm>

#include "engine/draw/draw_list.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "engine/ui/layout.h"

COMPONENT(Scroll)

namespace {
constexpr float kGives = .4f;       // share of a finger's way that it follows beyond its ends
constexpr float kSlows = 2.2f;      // a second
constexpr float kSpringsBack = 14;  // a second
constexpr float kStands = 20;       // canvas units a second that nobody sees
constexpr float kCatches = 150;     // a finger on a faster one only stops it
constexpr float kWheelStep = 110;   // canvas units
constexpr float kStepTakes = .25f;  // seconds

// Not by way of the screen: a popup that is about to unfold still has a scale of 0 there.
Vec2 PlaceIn(const Object& list, const Object& part) {
  Vec2 place = part.position;
  for (const Object* above = part.Parent(); above && above != &list; above = above->Parent())
    place = above->position + (place * above->scale).Turned(above->angle);
  return place;
}

// Catches fingers between the things that scroll. Where all can be seen, they reach what lies behind.
class ScrollBackground : public Visual {
public:
  void Draw(Pen&, const Place&) override {}
  Vec2 Size() const override { return object.Get<Scroll>().size; }
  Vec2 Middle() const override { return object.Get<Scroll>().WindowMiddle(); }
};
}  // namespace

void Scroll::OnCreate() {
  home = placed = object.position;
  background = object.Add<ScrollBackground>();
  Place();
}

void Scroll::OnDisable() {
  speed = 0;
  isDragged = false;
  if (step > 0) offset = std::round(offset / step) * step;  // its way ends here
  offset = std::clamp(offset, 0.f, Most());
}

Box Scroll::Content() const { return BoxOf(object, background.Get()); }

float Scroll::Most() const {
  const Vec2 content = Content().Size();
  return std::max(0.f, (way == ScrollWay::DOWN ? content.y : content.x) - Length());
}

void Scroll::Place() {
  if (!background) return;  // a hidden tab may be filled before it first shows
  home += object.position - placed;
  const Box content = Content();
  const Vec2 room = content.Size();
  const float spare = Length() - (way == ScrollWay::DOWN ? room.y : room.x);
  background->catchesTaps = canScroll && spare < 0;
  const float indent = isCentered && spare > 0 ? spare / 2 : 0;
  if (way == ScrollWay::DOWN)
    object.position.y = home.y + size.y / 2 - indent - content.high.y + offset;
  else
    object.position.x = home.x - size.x / 2 + indent - content.low.x - offset;
  placed = object.position;
}

void Scroll::SetOffset(float value) {
  ++travel;
  speed = 0;
  offset = std::clamp(value, 0.f, Most());
  Place();
}

void Scroll::SetOffset(float value, float seconds, Action done) {
  const float from = offset;
  SetOffset(value);
  const float to = offset;
  if (seconds <= 0 || from == to) {
    if (done) done();
    return;
  }
  offset = from;
  Place();  // nobody sees the end before the way
  const auto step = [this, from, to, mine = travel](float part) {
    if (mine == travel) offset = from + (to - from) * part;
  };
  Animate(object, seconds, step, {.done = std::move(done), .realTime = true});
}

Scroll::Stretch Scroll::StretchOf(const Object& part) const {
  const Box box = BoxOf(part).Moved(PlaceIn(object, part)), content = Content();
  if (way == ScrollWay::DOWN) return {content.high.y - box.high.y, box.Size().y};
  return {box.low.x - content.low.x, box.Size().x};
}

bool Scroll::HasInSight(const Object& part) const {
  const auto [start, length] = StretchOf(part);
  return start >= offset && start + length <= offset + Length();
}

void Scroll::ShowPart(const Object& part, bool inMiddle, float seconds, Action done) {
  Layout* layout = object.Find<Layout>();
  if (layout) layout->Arrange();
  Place();
  const auto [start, length] = StretchOf(part);
  const float above = !layout ? 0 : way == ScrollWay::DOWN ? layout->padding.top : layout->padding.left;
  SetOffset(inMiddle ? start + (length - Length()) / 2 : start - above, seconds, std::move(done));
}

// ---- fingers
bool Scroll::TakesPresses() const { return std::abs(speed) > kCatches; }

void Scroll::OnPress(const Finger&) {
  ++travel;
  speed = 0;
}

bool Scroll::TakesDrag(Vec2 direction) const {
  const bool isAlong = (std::abs(direction.y) > std::abs(direction.x)) == (way == ScrollWay::DOWN);
  return canScroll && isAlong && Most() > 0;
}

bool Scroll::IsAtEnd(Vec2 direction) const { return Along(direction) > 0 ? offset >= Most() : offset <= 0; }

void Scroll::OnDragStart(const Finger&) {
  ++travel;
  isDragged = true;
  speed = draggedNow = 0;
}

void Scroll::OnDrag(const Finger& finger) {
  const float moved = Along(finger.moved);
  const bool isBeyond = offset < 0 || offset > Most();
  offset += isBeyond ? moved * kGives : moved;
  draggedNow += moved;
  Place();
}

void Scroll::OnDrop(const Finger&) {
  isDragged = false;
  if (step > 0) GoToStep(offset + speed / kSlows);  // where it would roll out
}

void Scroll::OnDragLost() {
  isDragged = false;
  if (step > 0) GoToStep(offset);
}

void Scroll::GoToStep(float near) { SetOffset(std::round(near / step) * step, kStepTakes); }

bool Scroll::OnWheel(float steps) {
  if (!canScroll || Most() <= 0 || steps == 0) return false;  // 0: a touchpad's sideways wipe
  step > 0 ? GoToStep(offset - std::copysign(step, steps)) : SetOffset(offset - steps * kWheelStep);
  return true;
}

// ---- frames
void Scroll::OnFrame() {
  const float seconds = Time::realFrame;
  if (isDragged) {
    speed += (std::exchange(draggedNow, 0) / seconds - speed) * .5f;
    return;
  }
  if (speed == 0 && offset == 0) return;  // as most of them stand most of the time
  const float most = Most(), inside = std::clamp(offset, 0.f, most);
  if (offset != inside) {
    speed *= std::exp(-kSpringsBack * seconds);
    offset += (inside - offset) * (1 - std::exp(-kSpringsBack * seconds));
    if (std::abs(offset - inside) < .5f) offset = inside;
  }
  offset += speed * seconds;
  speed *= std::exp(-kSlows * seconds);
  if (std::abs(speed) < kStands) speed = 0;
}

void Scroll::OnLateFrame() { Place(); }

void Scroll::Change(DrawState& state) const {
  DrawState window = state;
  window.at += (WindowMiddle() * state.scale).Turned(state.angle);
  state.window = AddWindow(window, size);
}
