/*
 * Turns a finger's place, or a value from code, into an allowed value and shows it by fill and
 * thumb. Both ways lead through Set(), which tells listeners last, when the picture already fits.
 */
#include "engine/ui/slider.h"

#include <algorithm>

#include "engine/objects/model.h"
#include "engine/ui/image.h"
#include "engine/ui/places.h"

COMPONENT(Slider)

void Slider::OnCreate() {
  value = Allowed(value);
  ShowValue();
}

float Slider::Allowed(float wanted) const {
  if (step > 0) wanted = least + std::nearbyint((wanted - least) / step) * step;
  // Rounding can overshoot: from 0 to 11 in steps of 4, 11 becomes 12 and is cut back to 11.
  return std::clamp(wanted, least, std::max(least, most));
}

void Slider::Set(float newValue) {
  const float before = std::exchange(value, Allowed(newValue));
  ShowValue();
  if (value != before) changed(value);
}

void Slider::SetRange(float newLeast, float newMost) {
  least = newLeast, most = newMost;
  // Needed even if the value stays, as its share of the new range may differ and must be shown.
  Set(value);
}

float Slider::Width() const { return object.Get<Visual>().Size().x; }

void Slider::Follow(const Finger& finger) {
  const float share = std::clamp(PlaceOn(object, finger.pixel).x / Width() + .5f, 0.f, 1.f);
  Set(least + (most - least) * share);
}

void Slider::ShowValue() {
  const float share = most > least ? (value - least) / (most - least) : 0;
  if (Object* fill = object.FindPart("fill")) fill->Get<Image>().fill = share;
  if (Object* thumb = object.FindPart("thumb")) thumb->position.x = (share - .5f) * Width();
}
