#include "engine/ui/image.h"

#include <algorithm>

#include "engine/objects/model.h"

COMPONENT(Image)
COMPONENT(Area)

const Sprite* Image::Found() const {
  const std::string& wanted = instead.empty() ? sprite : instead;
  if (wanted != foundName) {
    foundName = wanted;
    found = wanted.empty() ? nullptr : &FindSprite(wanted);
    muted = nullptr;
  }
  return found;
}

const Sprite* Image::Muted() const {
  if (!Found() || muted) return muted;
  SpriteWords words = ParseSpriteName(found->name);
  if (std::string* color = words.arguments.Find("color")) *color = "slate";
  return muted = &FindSprite(SpriteName(words.recipe, words.arguments));
}

Vec2 Image::Size() const {
  if (size != Vec2{}) return size;
  return Found() ? Found()->size : Vec2{};
}

void Image::Draw(Pen& pen, const Place& place) {
  const Sprite* picture = place.isGrey ? Muted() : Found();
  const float share = std::clamp(fill, 0.f, 1.f);
  if (!picture || share <= 0) return;
  if (share == 1) return pen.DrawSprite(*picture, place, Size(), flash);

  const bool isFlat = from == FillFrom::LEFT || from == FillFrom::RIGHT;
  const float sign = from == FillFrom::LEFT || from == FillFrom::BOTTOM ? -1.f : 1.f;
  const Vec2 whole = Size(), along = isFlat ? Vec2{1, 0} : Vec2{0, 1};
  if (picture->slice > 0) {  // a bar with round ends is drawn shorter, but never shorter than it is high
    const float length = whole.Dot(along), width = isFlat ? whole.y : whole.x;
    const float shown = std::min(length, std::max(width, length * share));
    const Vec2 size = isFlat ? Vec2{shown, whole.y} : Vec2{whole.x, shown};
    return pen.DrawSprite(*picture, place.Moved(along * (sign * (length - shown) / 2)), size, flash);
  }
  const Vec2 low = sign < 0 ? Vec2{} : along * (1 - share),
             high = sign < 0 ? Vec2{1, 1} - along * (1 - share) : Vec2{1, 1};
  pen.DrawSpritePart(*picture, place, whole, low, high);
}
