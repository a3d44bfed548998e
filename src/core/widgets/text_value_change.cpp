#include "core/widgets/text_value_change.h"

#include "core/shown_numbers.h"
#include "engine/base/format.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "engine/ui/text.h"

COMPONENT(TextValueChange)

void TextValueChange::Show() {
  const FormatValue whole = std::int64_t(number);
  object.Get<Text>().text = (form == "short" ? ToShortString(std::int64_t(number)) : whole.Text(form)) + strSub;
}

void TextValueChange::SetNumber(double num) {
  number = targetNumber = num;
  perNumber = 0;
  pause = false;
  Show();
}

void TextValueChange::SetStringSub(const std::string& sub) {
  strSub = sub;
  Show();
}

bool TextValueChange::UpdateNumber(double num, float time, float newDelay) {
  const bool isOnItsWay = perNumber != 0 && targetNumber == num;
  if (isOnItsWay) return false;
  if (number == num) {
    targetNumber = num, perNumber = 0;  // it may have been about to leave
    Show();                             // another language may write it differently
    return false;
  }
  if (time <= 0 || !object.Shown()) {
    SetNumber(num);
    return true;
  }
  delay = newDelay;
  targetNumber = num;
  perNumber = (num - number) / double(time);
  return true;
}

void TextValueChange::OnFrame() {
  if (pause || perNumber == 0) return;
  if (delay > 0) {
    delay -= Time::realFrame;
    return;
  }
  number += perNumber * double(Time::realFrame);
  if (perNumber > 0 ? number >= targetNumber : number <= targetNumber) {
    number = targetNumber;
    perNumber = 0;
  }
  Show();
}

void TextValueChange::OnDisable() {
  if (perNumber != 0) SetNumber(targetNumber);
}
