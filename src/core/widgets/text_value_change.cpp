#include "core/widgets/text_value_change.h"

#include "core/shown_numbers.h"
#include "engine/base/format.h"
#include "engine/objects/model.h"
#include "engine/ui/text.h"

COMPONENT(TextValueChange)

void TextValueChange::Show(double value) {
  number = value;
  object.Get<Text>().text = (isShort ? ToShortString(long(number)) : Format("{0:n0}", long(number))) + suffix;
}

void TextValueChange::SetNumber(double value) {
  ++counts;
  Show(target = value);
}

void TextValueChange::UpdateNumber(double value, float time, float delay) {
  if (value == target) return;  // it shows that, or is on its way
  if (time <= 0 || !object.Shown()) return SetNumber(value);
  target = value;
  const auto count = [this, from = number, mine = ++counts](float part) {
    if (mine == counts) Show(from + (target - from) * double(part));
  };
  Animate(object, time, count, {.ease = Ease::LINEAR, .delay = delay, .realTime = true});
}

void TextValueChange::OnDisable() {
  if (number != target) SetNumber(target);
}
