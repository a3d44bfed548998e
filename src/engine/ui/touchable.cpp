/*
 * Works out which component a pixel is meant for. FindTouchable collects what is drawn and goes
 * through it from the last item to the first, so from the top down. A direct hit ends the search,
 * while near misses are remembered on the way and win only when they lie on what was hit.
 */
#include "engine/ui/touchable.h"

#include <algorithm>

#include "engine/draw/draw_list.h"
#include "engine/draw/screen_change.h"
#include "engine/draw/view.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"

namespace {
constexpr float kLeastReach = 44;  // from the middle of a widget, however small its picture is
constexpr float kStray = 24;       // how far beyond its edge a finger may slip off what it holds

// One list serves all calls and is collected anew in each, so what it holds is the state at the
// latest call.
const DrawList& WhatShows() {
  static DrawList& list = *new DrawList;
  list.Collect();
  return list;
}

// How far beyond the visual's edge a pixel lies, in canvas units of the screen.
Vec2 Beyond(const DrawItem& item, Vec2 pixel) {
  // Measured from the middle in the visual's own units, then scaled to the canvas: at scale 1 a
  // visual 100 wide, touched 60 from its middle, is missed by 10. Inside, both axes give 0.
  const Vec2 away = item.place.ToUnits(pixel) - item.visual->Middle(), size = item.visual->Size();
  const Vec2 scale = item.place.scale * (1 / View::PixelsInUnit());
  return {std::max(0.f, (std::abs(away.x) - size.x / 2) * std::abs(scale.x)),
          std::max(0.f, (std::abs(away.y) - size.y / 2) * std::abs(scale.y))};
}

Vec2 Reach(const DrawItem& item, const Touchable& touchable, const Touchable* held) {
  const float stray = &touchable == held ? kStray : 0;
  // The least reach is for the touchable's own visual. Those of its children get no more than the
  // stray.
  if (&item.visual->object != &touchable.object) return {stray, stray};
  const Vec2 scale = item.place.scale * (1 / View::PixelsInUnit()), size = item.visual->Size() * scale;
  // A picture 60 wide is padded by 44 - 30 = 14 on either side, one 100 wide by nothing.
  return {std::max(0.f, kLeastReach - std::abs(size.x) / 2) + stray,
          std::max(0.f, kLeastReach - std::abs(size.y) / 2) + stray};
}

// A word below a button's picture belongs to the button, unless fingers go through that picture.
bool NamesButton(const DrawItem& item) {
  const auto* text = dynamic_cast<const Text*>(item.visual);
  if (!text || !item.mayCatch || item.place.tint.a <= 0) return false;
  const auto* button = dynamic_cast<const Button*>(TouchableOn(&text->object));
  const Visual* picture = button ? button->object.Find<Visual>() : nullptr;
  return button && (!picture || picture->catchesTaps);
}

// Tests the point where the small one is placed, not its whole area. Over something that wants no
// fingers it always counts as lying on it.
bool LiesOn(const DrawItem& small, const DrawItem& large, const Touchable* largeTouchable) {
  if (!largeTouchable || large.visual->Covers(large.place.ToUnits(small.place.at))) return true;
  for (const Object* object = &small.visual->object; object; object = object->Parent())
    if (object == &largeTouchable->object) return true;
  return false;
}
}  // namespace

Touchable* TouchableOn(Object* object) {
  for (; object; object = object->Parent())
    if (Touchable* touchable = object->Find<Touchable>(); touchable && touchable->Enabled()) return touchable;
  return nullptr;
}

Touchable* FindTouchable(Vec2 pixel, const Touchable* held) {
  const DrawList& list = WhatShows();
  const DrawItem* near = nullptr;  // a widget whose picture was missed by little
  Touchable* nearTouchable = nullptr;
  float nearest = 0;
  for (auto item = list.Items().rbegin(); item != list.Items().rend(); ++item) {
    if (const PixelBox* window = list.WindowOf(*item); IsAwaited(*item) || (window && !window->Holds(pixel))) continue;
    const Vec2 beyond = Beyond(*item, pixel);
    // No reach can exceed 44 + 24 = 68, so this drops far items early.
    if (std::max(beyond.x, beyond.y) > kLeastReach + kStray) continue;
    if (!item->catchesTaps && !NamesButton(*item)) continue;
    if (IsComing(*item)) {
      // What is still coming blocks a direct hit, even if a near miss was noted above it.
      if (beyond == Vec2{}) return nullptr;
      continue;
    }
    Touchable* touchable = TouchableOn(&item->visual->object);
    if (beyond == Vec2{}) return near && LiesOn(*near, *item, touchable) ? nearTouchable : touchable;
    // At equal distance the earlier one stays, which is the one drawn on top.
    if (!touchable || (near && nearest <= beyond.Length())) continue;
    const Vec2 reach = Reach(*item, *touchable, held);
    if (beyond.x > reach.x || beyond.y > reach.y) continue;
    near = &*item, nearTouchable = touchable, nearest = beyond.Length();
  }
  return nearTouchable;
}

Vec2 Finger::World() const { return View::ToWorld(pixel); }
