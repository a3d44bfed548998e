#include "engine/play/legible.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/clips.h"
#include "engine/base/format.h"
#include "engine/draw/view.h"
#include "engine/draw/wide_screen.h"
#include "engine/paint/text_layout.h"
#include "engine/play/sight.h"
#include "engine/play/widget_path.h"
#include "engine/ui/button.h"
#include "engine/ui/follows_screen.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {
constexpr float kLeastNumber = 21.5f, kLeastWord = 17.5f;  // canvas units; see TextLook::least
constexpr float kMostTouch = 6;  // so far two texts may run into each other, in both directions

struct Written {
  const DrawItem* item;
  const Text* text;
  PixelBox box;  // of its letters
};

std::string Named(const Text& text) { return PathOf(text.object) + " \"" + text.text + "\""; }

// While nothing moves: a popup that just opens is not too small.
float SmallestLetter(const Text& text) {
  float least = INFINITY;
  for (const PlacedGlyph& glyph : LayOutText(text.text, text.Look()).glyphs) least = std::min(least, glyph.size);
  return least * text.object.RestScale();
}

PixelBox BoxOfLetters(const DrawItem& item, const Text& text) {
  constexpr float kAirAboveLines = .7f;  // of their height
  const Vec2 half = text.Size() * Vec2{.5f, .5f * kAirAboveLines};
  const Vec2 a = item.place.Moved(text.Middle() - half).at, b = item.place.Moved(text.Middle() + half).at;
  return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
}

// What was drawn between them and takes fingers, as a popup and its shade do, hides the lower one.
bool IsCovered(const DrawList& list, const Written& lower, const Written& upper) {
  const Vec2 middle = (lower.box.low + lower.box.high) * .5f;
  for (const DrawItem* item = lower.item + 1; item != upper.item; ++item)
    if (item->catchesTaps && VisibleBox(list, *item).Holds(middle)) return true;
  return false;
}

bool RunTogether(const DrawList& list, const Written& lower, const Written& upper) {
  if (&lower.text->object.Root() != &upper.text->object.Root()) return false;  // a screen over another
  if (upper.text->object.FindAbove<Clips>()) return false;                     // a cheer, which soon is gone
  const PixelBox both = lower.box.Cut(upper.box).Cut(VisibleBox(list, *lower.item)).Cut(VisibleBox(list, *upper.item));
  const Vec2 size = (both.high - both.low) * (1 / View::PixelsInUnit());
  return size.x > kMostTouch && size.y > kMostTouch && !IsCovered(list, lower, upper);
}

// A button that begins before the text ends. Whatever else covers its middle is another window, and so is a button that
// covers all of it.
const Object* ButtonOver(const DrawList& list, const Written& text) {
  const Vec2 middle = (text.box.low + text.box.high) * .5f;
  const Object* over = nullptr;
  for (const DrawItem* item = text.item + 1; item != list.Items().data() + list.Items().size(); ++item) {
    if (!item->catchesTaps || &item->visual->object.Root() != &text.text->object.Root()) continue;
    const PixelBox box = VisibleBox(list, *item);
    const auto* area = dynamic_cast<const Area*>(item->visual);
    const bool isButton = item->visual->object.Find<Button>(), isClear = area && area->tint.a <= 0;
    if (isButton ? box.Holds(text.box.low) && box.Holds(text.box.high) : box.Holds(middle)) return nullptr;
    const PixelBox both = text.box.Cut(box).Cut(VisibleBox(list, *text.item));
    const Vec2 size = (both.high - both.low) * (1 / View::PixelsInUnit());
    if (isButton && !isClear && size.x > kMostTouch && size.y > kMostTouch) over = &item->visual->object;
  }
  return over;
}

void SetHeight(float pixels) {
  View::pixels.y = pixels;
  for (const Object* root : RootObjects())
    for (FollowsScreen* part : root->FindBelow<FollowsScreen>())
      if (part->object.Shown()) part->Follow();  // others may not have been created
}

std::vector<std::string> FindInThisShape() {
  DrawList list;
  list.Collect();
  std::vector<std::string> found;
  std::vector<Written> all;
  for (const DrawItem& item : list.Seen()) {
    const auto* text = dynamic_cast<const Text*>(item.visual);
    if (!text || text->text.empty() || !WhyUnseen(list, item).empty()) continue;
    const float size = SmallestLetter(*text);
    const bool isNumber =
        text->wrap <= 0 && std::ranges::any_of(text->text, [](char sign) { return sign >= '0' && sign <= '9'; });
    if (size < (isNumber ? kLeastNumber : kLeastWord))
      found.push_back(Format("{0} is {1:f1} high", Named(*text), size));
    const Written written{&item, text, BoxOfLetters(item, *text)};
    for (const Written& lower : all)
      if (RunTogether(list, lower, written)) found.push_back(Named(*lower.text) + " lies under " + Named(*text));
    if (const Object* button = ButtonOver(list, written))
      found.push_back(Named(*text) + " lies under " + PathOf(*button));
    all.push_back(written);
  }
  return found;
}
}  // namespace

std::vector<std::string> FindUnreadable() {
  std::vector<std::string> found = FindInThisShape();
  const float usual = View::pixels.y, low = View::across / WideScreen::Widest();
  if (!found.empty() || usual <= low) return found;
  SetHeight(low);
  found = FindInThisShape();
  SetHeight(usual);
  for (std::string& text : found) text += " on a low screen";
  return found;
}
