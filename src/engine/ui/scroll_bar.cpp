/*
 * Finds its Scroll among the siblings once, then sizes and places the thumb every late frame from
 * that Scroll's window, offset and range, without ever changing them.
 */
#include "engine/ui/scroll_bar.h"

#include <algorithm>

#include "engine/objects/model.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll.h"

COMPONENT(ScrollBar)

namespace {
constexpr float kShortest = 40;
}  // namespace

void ScrollBar::OnCreate() {
  for (Object* sibling : object.Parent() ? object.Parent()->Children() : std::vector<Object*>())
    if (Scroll* found = sibling->Find<Scroll>()) scroll = found;
  group = object.Find<Group>() ? object.Find<Group>() : &object.Add<Group>();
  if (!scroll) throw std::runtime_error("a ScrollBar needs a Scroll beside it");
  group->alpha = 0;  // until it has seen whether there is more
}

void ScrollBar::OnLateFrame() {
  Object& thumb = object.Part("thumb");
  Image& picture = thumb.Get<Image>();
  const bool isDown = scroll->way == ScrollWay::DOWN;
  const Vec2 track = object.Get<Image>().Size();
  const float length = isDown ? track.y : track.x, window = isDown ? scroll->size.y : scroll->size.x;
  // Clamped because a finger can pull the offset below 0 or beyond most; the thumb then stops at
  // the end.
  const float most = scroll->Most(), share = most > 0 ? std::clamp(scroll->Offset() / most, 0.f, 1.f) : 0;
  group->alpha = most > 0 ? 1 : 0;
  // The thumb is to the track as the window is to the whole: track 400, window 800 and most 800
  // give 200. At the beginning place is then -100, which puts a vertical thumb's upper end at the
  // track's.
  const float size = std::max(kShortest, length * window / (window + most));
  const float place = (length - size) * (share - .5f);
  picture.size = isDown ? Vec2{track.x, size} : Vec2{size, track.y};
  thumb.position = isDown ? Vec2{0, -place} : Vec2{place, 0};
}
