#include "engine/ui/slider.h"

#include <algorithm>

#include "engine/objects/model.h"
#include "engine/ui/image.h"
#include "engine/ui/places.h"

COMPONENT(Slider)

void Slider::Set(float newValue) {
  if (step > 0) newValue = least + std::nearbyint((newValue - least) / step) * step;
  newValue = std::clamp(newValue, least, std::max(least, most));
  const bool isChange = newValue != value;
  value = newValue;
  ShowValue();
  if (isChange) changed(value);
}

void Slider::SetRange(float newLeast, float newMost) {
  least = newLeast, most = newMost;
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
