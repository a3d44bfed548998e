#include "engine/play/sight.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/view.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/frame.h"
#include "engine/play/widget_path.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/touchable.h"

namespace {
constexpr int kTriesAcross = 3;  // places of a partly covered widget where a finger tries to reach it

PixelBox BoxOf(const DrawItem& item) {
  const Vec2 half = item.visual->Size() * .5f;
  PixelBox box{{INFINITY, INFINITY}, {-INFINITY, -INFINITY}};
  for (const Vec2 corner : {half, half * -1, Vec2{half.x, -half.y}, Vec2{-half.x, half.y}}) {
    const Vec2 at = item.place.Moved(item.visual->Middle() + corner).at;
    box = {{std::min(box.low.x, at.x), std::min(box.low.y, at.y)},
           {std::max(box.high.x, at.x), std::max(box.high.y, at.y)}};
  }
  return box;
}

bool IsEmpty(const PixelBox& box) { return box.low.x > box.high.x || box.low.y > box.high.y; }
const PixelBox kNoWindow{{-INFINITY, -INFINITY}, {INFINITY, INFINITY}};

class Eye {
public:
  explicit Eye(bool isOpen) {  // closed it still knows what is hidden, in no time
    if (isOpen) list.Collect();
  }

  // How well an object shows. The one with the highest rank is meant when several have the same name.
  struct Look {
    Object* object = nullptr;
    std::string problem;
    int rank = -1;  // its place in the drawing order, below 0 when it does not show
    std::vector<const DrawItem*> items;
  };
  Look LookAt(Object& object) const;
  void FindTapPlace(Look& look, Vec2& pixel) const;
  PixelBox Visible(const DrawItem& item) const { return VisibleBox(list, item); }

private:
  DrawList list;
};

Eye::Look Eye::LookAt(Object& object) const {
  Look look{.object = &object};
  if (!object.Shown()) {
    Object* hidden = &object;  // the outermost one is the reason
    for (Object* above = object.Parent(); above; above = above->Parent())
      if (!above->Shown()) hidden = above;
    look.problem = hidden == &object ? "hidden" : "hidden with " + PathOf(*hidden);
    look.rank = -2;
    return look;
  }
  for (const DrawItem& item : list.Items()) {
    if (!IsWithin(item.visual->object, object)) continue;
    const std::string unseen = WhyUnseen(list, item);
    if (unseen.empty())
      look.items.push_back(&item);
    else
      look.problem = unseen;
  }
  // What has no picture at all shows as soon as it is there.
  look.rank = look.items.empty() ? (look.problem.empty() ? 0 : -1) : int(look.items.back() - list.Items().data());
  if (look.rank >= 0) look.problem = "";
  return look;
}

// A tap belongs to a widget when it reaches what takes the widget's taps (a label's button), else when it reaches
// something on the widget, or its plain picture, for those who listen to fingers anywhere.
void Eye::FindTapPlace(Look& look, Vec2& pixel) const {
  if (look.items.empty()) {
    look.problem = "without a picture to tap";
    return;
  }
  const PixelBox box = Visible(*look.items.front());  // its own picture stands before those of its children
  const Vec2 middle = (box.low + box.high) * .5f, size = box.high - box.low;
  std::vector<Vec2> places{middle};
  for (int i = 0; i < kTriesAcross * kTriesAcross; ++i) {
    const Vec2 share{float(i % kTriesAcross) + .5f, float(i / kTriesAcross) + .5f};
    places.push_back(box.low + size * share * (1.f / kTriesAcross));
  }
  const DrawItem* cover = list.Topmost(middle);
  const Touchable* own = TouchableOn(look.object);
  look.problem = !cover                                          ? "switched off for fingers"
                 : IsWithin(cover->visual->object, *look.object) ? "is still being painted"
                                                                 : "covered by " + PathOf(cover->visual->object);
  bool isFound = false;
  for (const Vec2 place : places) {
    const Touchable* touched = FindTouchable(place);
    const DrawItem* top = list.Topmost(place);
    const Object* reached = touched ? &touched->object : top ? &top->visual->object : nullptr;
    const bool isOwn = touched && touched == own;
    const bool isPart = reached && (touched || !own) && IsWithin(*reached, *look.object);
    if (!isOwn && (!isPart || isFound)) continue;
    isFound = true;
    pixel = place;
    look.problem = touched && !touched->Interactable() ? "switched off" : "";
    if (isOwn) return;
  }
}

Sight Find(const std::string& widget, bool toTap) {
  if (widget == SceneName()) return {.shows = true, .pixel = View::pixels * .5f};
  const std::vector<Object*> objects = WidgetPath(widget).FindAll();
  if (objects.empty()) return {.problem = "nothing named " + widget};
  const Eye eye(std::any_of(objects.begin(), objects.end(), [](const Object* object) { return object->Shown(); }));
  Eye::Look best{.rank = -3};
  for (Object* object : objects) {
    Eye::Look look = eye.LookAt(*object);
    if (look.rank >= best.rank) best = std::move(look);
  }
  Sight sight{.object = best.object};
  if (!best.items.empty()) {
    const PixelBox box = eye.Visible(*best.items.front());
    sight.pixel = (box.low + box.high) * .5f;
  }
  if (best.problem.empty() && toTap) eye.FindTapPlace(best, sight.pixel);
  sight.shows = best.problem.empty();
  if (!sight.shows) sight.problem = widget + " " + best.problem;
  return sight;
}

// Screens are named after their layouts.
std::string ScreenOf(const Object& widget) {
  for (const Object* above = &widget; above; above = above->Parent())
    if (above->name.starts_with("ui_")) return above->name;
  return SceneName();
}
}  // namespace

std::vector<PlayChoice> FindChoices() {
  DrawList list;
  list.Collect();
  std::vector<PlayChoice> choices;
  std::vector<const Touchable*> found;
  for (const DrawItem& item : list.Items()) {
    Touchable* own = TouchableOn(&item.visual->object);
    if (!own || !own->Interactable() || std::ranges::count(found, own) || !WhyUnseen(list, item).empty()) continue;
    const PixelBox box = VisibleBox(list, item);
    const Vec2 middle = (box.low + box.high) * .5f;
    for (const Vec2 pixel : {middle, box.low + (middle - box.low) * .2f}) {  // a backdrop's middle is covered
      const DrawItem* top = list.Topmost(pixel);
      if (!top || TouchableOn(&top->visual->object) != own) continue;
      const PlayUse use = dynamic_cast<Button*>(own)       ? PlayUse::TAP
                          : dynamic_cast<InputField*>(own) ? PlayUse::TYPE
                                                           : PlayUse::DRAG;
      choices.push_back({ScreenOf(own->object), own->object.name, use, pixel});
      found.push_back(own);
      break;
    }
  }
  return choices;
}

std::vector<PlaceInUse> FindInUse(const Object& without) {
  DrawList list;
  list.Collect();
  std::vector<PlaceInUse> used;
  const Touchable* last = nullptr;
  for (const DrawItem& item : list.Items()) {
    if (IsWithin(item.visual->object, without) || !WhyUnseen(list, item).empty()) continue;
    const PixelBox box = VisibleBox(list, item);
    const Vec2 size = box.high - box.low;
    const bool isScreen =
        item.catchesTaps && item.place.tint.a > 0 && size.x >= View::pixels.x && size.y >= View::pixels.y;
    if (isScreen)
      used.clear();
    else if (const auto* text = dynamic_cast<const Text*>(item.visual))
      used.push_back({box, MeasureText("A", {.style = text->style, .size = text->size}).y, &text->object});
    else if (const Touchable* touched = item.catchesTaps ? TouchableOn(&item.visual->object) : nullptr;
             touched != last && dynamic_cast<const Button*>(touched)) {
      used.push_back({box, 0, &touched->object});  // a tab's picture lies on a child of it
      last = touched;                              // pictures on a button lie within its ground
    }
  }
  return used;
}

PixelBox VisibleBox(const DrawList& list, const DrawItem& item) {
  const PixelBox* window = list.WindowOf(item);
  return BoxOf(item).Cut({{0, 0}, View::pixels}).Cut(window ? *window : kNoWindow);
}

std::string WhyUnseen(const DrawList& list, const DrawItem& item) {
  if (item.place.tint.a <= 0 && item.visual->tint.a > 0) return "faded out";  // a clear picture is there for fingers
  if (!IsEmpty(VisibleBox(list, item))) return "";
  return IsEmpty(BoxOf(item).Cut({{0, 0}, View::pixels})) ? "off the screen" : "scrolled away";
}

Sight FindWidget(const std::string& widget) { return Find(widget, false); }
Sight FindTappable(const std::string& widget) { return Find(widget, true); }
