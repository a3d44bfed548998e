#include "engine/draw/new_pictures.h"

#include <algorithm>
#include <chrono>

#include "engine/base/log.h"
#include "engine/draw/frames.h"
#include "engine/draw/pen.h"
#include "engine/draw/view.h"
#include "engine/objects/clock.h"
#include "engine/objects/engine_access.h"
#include "engine/paint/large_sprites.h"

namespace {
bool IsInOverlay(const DrawItem& item) { return item.layer == int(CanvasLayer::OVERLAY); }
}  // namespace

// New is also what rested for so long that its pictures may have left the memory.
bool NewPictures::IsNewAddition(const DrawItem& item) const {
  constexpr double kRemembered = 15;  // seconds
  const Visual& visual = *item.visual;
  if (visual.shownIn == frame || !item.IsSeen()) return false;  // most of all: asked of each in every frame
  const bool isThere = IsPainted(item) && !Time::Reached(Time::real, visual.drawnAt + kRemembered);
  return !isThere && (IsInOverlay(item) || (item.layer == int(CanvasLayer::WORLD) && visual.MayComeLate()));
}

bool NewPictures::PaintInSight(const DrawList& list, bool withFaded, float milliseconds) {
  const auto isInSight = [&](const DrawItem& item) { return (withFaded || item.IsSeen()) && !list.IsBeyond(item); };
  if (!PaintOnce(list, isInSight, milliseconds)) return false;
  isAllBeyondThere = false;
  return true;
}

bool NewPictures::PaintOnce(const DrawList& list, const Choice& isMeant, float milliseconds) {
  const auto isLeft = [&](const DrawItem& item) { return item.visual->paintedIn != pass && isMeant(item); };
  if (!Paint(list.SeenSoon(), isLeft, milliseconds)) return false;
  ++pass;
  return true;
}

// What is painted is there until it rests for long: drawing it again beside the picture takes no time.
bool NewPictures::Paint(std::span<const DrawItem> items, const Choice& isMeant, float milliseconds) const {
  using Clock = std::chrono::steady_clock;
  using Milliseconds = std::chrono::duration<float, std::milli>;
  const auto end = Clock::now() + Milliseconds(milliseconds);
  Pen pen(paper);
  bool isAllThere = true;
  Milliseconds longest{};  // so much the next one may take, too: it waits for a frame that has room for it
  for (const DrawItem& item : items) {
    if (!isMeant(item)) continue;
    std::vector<std::string> sprites = item.visual->SpriteNames();
    std::erase(sprites, "");
    if (std::ranges::count_if(sprites, AskForSprite) < std::ssize(sprites)) {
      isAllThere = false;
      continue;
    }
    const auto begun = Clock::now();
    const Milliseconds left = end - begun - longest;
    if (left.count() <= 0 || !PaintAhead(sprites, left.count())) return false;  // a figure has many
    Place aside = item.place;
    aside.at = View::pixels * -10;
    aside.tint.a = 1;
    Guarded("painting", [&] { item.visual->Draw(pen, aside); });
    item.visual->paintedIn = pass;
    item.visual->drawnAt = Time::real;
    longest = std::max<Milliseconds>(longest, Clock::now() - begun);
  }
  return isAllThere && Clock::now() < end;  // else the frame is full already
}

// ---- what comes in addition
void NewPictures::PaintAdditions(const DrawList& list) {
  constexpr float kInFrame = 6, kBeyond = 2;  // milliseconds
  constexpr double kLongest = 5;              // seconds; then it shows all the same
  const auto isSeen = [](const DrawItem& item) { return item.IsSeen(); };
  if (!isAllBeyondThere) isAllBeyondThere = PaintOnce(list, isSeen, kBeyond);
  coming.clear();
  const auto isNew = [this](const DrawItem& item) { return IsNewAddition(item); };
  if (std::ranges::any_of(list.Items(), isNew) && !Paint(list.Seen(), isNew, kInFrame)) {
    if (!Time::Reached(Time::real, complete + kLongest)) HoldBack(list.Seen());
  } else if (awaited != Time::real) {  // who waits for it already doesn't wait as long again
    complete = Time::real;
  }
  ++frame;
}

void NewPictures::HoldBack(std::span<const DrawItem> items) {
  std::unordered_set<const Object*> shown;
  for (const DrawItem& item : items)
    if (item.visual->shownIn == frame && IsInOverlay(item))
      for (Object* object = &item.visual->object; object && shown.insert(object).second;) object = object->Parent();
  for (const DrawItem& item : items) {
    if (!IsNewAddition(item)) continue;
    Object* whole = &item.visual->object;
    const auto isPart = [&](const Object* of) {  // a manager that outlasts scenes holds many windows
      return of && !shown.contains(of) && !EngineAccess::IsKept(*of);
    };
    while (IsInOverlay(item) && isPart(whole->Parent())) whole = whole->Parent();
    coming.insert(whole);
  }
}

bool NewPictures::MayShow(const DrawItem& item) const {
  Object* object = coming.empty() ? nullptr : &item.visual->object;
  while (object && !coming.contains(object)) object = object->Parent();
  return !object;
}

void NewPictures::NoteShown(const DrawItem& item) const {
  if (!item.IsSeen()) return;
  item.visual->shownIn = frame;
  item.visual->drawnAt = Time::real;
  if (!IsPainted(item)) item.visual->paintedIn = pass;
}
