/*
 * Walks the object tree, hands place, fading, order and window down from parent to child, and
 * turns each enabled visual of a shown object into an item. Collecting the whole scene then sorts
 * by layer and order. Seen and SeenSoon cut off what lies behind the last ground that fills the
 * screen, while Topmost searches from the end for what a finger meets. Items refer to windows by
 * number, and both are made anew by Collect.
 */
#include "engine/draw/draw_list.h"

#include <algorithm>
#include <tuple>

#include "engine/draw/drawn_sprites.h"
#include "engine/draw/frames.h"
#include "engine/draw/view.h"
#include "engine/objects/engine_access.h"
#include "engine/paint/sprites.h"

namespace {
// Lets AddWindow, which frames call without knowing the list, reach the windows of the one being
// collected. It is null until the first Collect.
std::vector<PixelBox>* collectedWindows = nullptr;

Place ToPlace(const DrawState& state, Color tint) {
  const float pixels = state.inCanvas ? View::PixelsInWorldUnit() : View::PixelsInUnit();
  // A canvas off the WORLD layer gets the camera added and does not shake. Everything else shakes
  // and is smooth, so it is not set onto whole pixels.
  const bool isOnScreen = state.inCanvas && state.layer != int(CanvasLayer::WORLD);
  const Vec2 shaken = isOnScreen ? state.at + View::camera : state.at + View::shake;
  return {.at = View::ToPixels(shaken),
          .scale = state.scale * pixels,
          .angle = state.angle,
          .tint = tint.Faded(state.alpha),
          .isGrey = state.isGrey,
          .isSmooth = !isOnScreen};
}

bool FillsScreen(const DrawItem& item) {
  if (item.window >= 0 || item.place.angle != 0 || item.place.tint.a < 1) return false;
  // Without a turn, a box that covers two opposite corners of the screen covers all between them.
  return item.visual->Covers(item.place.ToUnits({})) && item.visual->Covers(item.place.ToUnits(View::pixels));
}
}  // namespace

PixelBox PixelBox::Cut(const PixelBox& other) const {
  // Boxes that do not meet give a low beyond the high, as 0 to 10 and 20 to 30 give 20 to 10, and
  // Holds then finds no pixel inside.
  return {{std::max(low.x, other.low.x), std::max(low.y, other.low.y)},
          {std::min(high.x, other.high.x), std::min(high.y, other.high.y)}};
}

bool Visual::Covers(Vec2 point) const {
  const Vec2 away = point - Middle(), size = Size();
  return std::abs(away.x) <= size.x / 2 && std::abs(away.y) <= size.y / 2;
}

bool Visual::HidesAll() const {
  const Sprite* const ground = Ground();
  return ground && IsOpaque(*ground);
}

std::vector<std::string> SpritesOf(const Object& model) {
  std::vector<std::string> all;
  for (const Visual* visual : model.FindBelow<Visual>())
    for (const std::string& name : visual->SpriteNames())
      if (!name.empty() && std::find(all.begin(), all.end(), name) == all.end()) all.push_back(name);
  return all;
}

void DrawList::Collect() {
  items.clear();
  windows.clear();
  collectedWindows = &windows;
  for (const auto& root : SceneRoots()) Collect(*root, {});
  // Stable, so that equals keep the order of the tree: children over their parent, later ones over
  // earlier ones.
  std::stable_sort(items.begin(), items.end(), [](const DrawItem& a, const DrawItem& b) {
    return std::tie(a.layer, a.order) < std::tie(b.layer, b.order);
  });
}

// Starts from a fresh state, so the parents of this object do not count, and leaves the items in
// the order of the tree.
void DrawList::Collect(const Object& whole) {
  items.clear();
  windows.clear();
  collectedWindows = &windows;
  Collect(whole, {});
}

void DrawList::Collect(const Object& object, const DrawState& ofParent) {
  const std::uint32_t kinds = EngineAccess::Kinds(object);
  const auto& children = EngineAccess::Children(object);
  // A hidden object takes everything below it along.
  if (!object.Shown() || (children.empty() && !(kinds & IS_VISUAL))) return;
  DrawState state = ofParent;
  // The position counts in the parent's units, so it must be reckoned before the object's own
  // scale and angle join: 3 under a parent scaled by 2 is 6.
  state.at += (object.position * state.scale).Turned(state.angle);
  state.scale = state.scale * object.scale;
  // Mirrored along one axis, a turn runs the other way; mirrored along both, it does not. The
  // object's own scale already counts here.
  state.angle += state.scale.x * state.scale.y < 0 ? -object.angle : object.angle;
  // Frames come before the visuals, so they change those on their own object as well as everything
  // below.
  if (kinds & IS_FRAME)
    for (const auto& component : EngineAccess::Components(object))
      if (component && component->Enabled() && EngineAccess::Kinds(*component) & IS_FRAME)
        static_cast<Frame&>(*component).Change(state);
  if (kinds & IS_VISUAL) AddVisuals(object, state);
  for (const auto& child : children) Collect(*child, state);
}

void DrawList::AddVisuals(const Object& object, const DrawState& state) {
  for (const auto& component : EngineAccess::Components(object)) {
    if (!component || !component->Enabled() || !(EngineAccess::Kinds(*component) & IS_VISUAL)) continue;
    auto& visual = static_cast<Visual&>(*component);
    // Without a size every place would lie on it.
    const bool mayCatch = state.scale.x != 0 && state.scale.y != 0 && state.catchesTaps;
    // In a canvas a visual's own order is left out, and the tree decides within one canvas order.
    const int order = state.inCanvas ? state.order : state.order + visual.order;
    items.push_back({&visual, ToPlace(state, visual.tint), state.layer, order, state.window,
                     mayCatch && visual.catchesTaps, mayCatch});
  }
}

std::span<const DrawItem> DrawList::Seen() const {
  const auto hidesAll = [](const DrawItem& item) { return item.visual->HidesAll() && FillsScreen(item); };
  const auto ground = std::find_if(items.rbegin(), items.rend(), hidesAll);
  // The base of a reverse iterator points one past its item, so one less keeps the ground itself
  // in the span.
  return {ground == items.rend() ? items.begin() : ground.base() - 1, items.end()};
}

std::span<const DrawItem> DrawList::SeenSoon() const {
  const auto isGround = [](const DrawItem& item) {
    const Sprite* const ground = item.visual->Ground();
    return ground && (ground->isGround || IsOpaque(*ground)) && FillsScreen(item);
  };
  const auto ground = std::find_if(items.rbegin(), items.rend(), isGround);
  return {ground == items.rend() ? items.begin() : ground.base() - 1, items.end()};
}

const PixelBox* DrawList::WindowOf(const DrawItem& item) const {
  return item.window < 0 ? nullptr : &windows[std::size_t(item.window)];
}

bool DrawList::IsBeyond(const DrawItem& item) const {
  constexpr float kShadow = 60;  // canvas units
  const PixelBox* const box = WindowOf(item);
  if (!box) return false;
  const Vec2 scale = item.place.scale, middle = item.place.Moved(item.visual->Middle()).at;
  // Half the diagonal reaches the corners at any angle: 60 by 80 units give 50, with the shadow
  // 110, times the larger scale.
  const float reach = (item.visual->Size().Length() / 2 + kShadow) * std::max(std::abs(scale.x), std::abs(scale.y));
  const Vec2 side{reach, reach};
  return !PixelBox{box->low - side, box->high + side}.Holds(middle);
}

const DrawItem* DrawList::Topmost(Vec2 pixel) const {
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    if (!item->catchesTaps) continue;
    // Outside its window an item is cut off, so the tap goes on to what lies below.
    if (const PixelBox* window = WindowOf(*item); window && !window->Holds(pixel)) continue;
    if (item->visual->Covers(item->place.ToUnits(pixel))) return &*item;
  }
  return nullptr;
}

int AddWindow(const DrawState& state, Vec2 size) {
  const Place place = ToPlace(state, {});
  const Vec2 half = Vec2{std::abs(size.x * place.scale.x), std::abs(size.y * place.scale.y)} * .5f;
  PixelBox box{place.at - half, place.at + half};
  // Cut to the window around it, so an item needs only the number of its innermost one.
  if (state.window >= 0) box = box.Cut((*collectedWindows)[std::size_t(state.window)]);
  collectedWindows->push_back(box);
  // A number and not a pointer, since the vector may move when more windows are added.
  return int(collectedWindows->size()) - 1;
}
