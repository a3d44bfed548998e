#include "core/widgets/countdown.h"

#include <cmath>

#include "core/master_info.h"

namespace {
Countdown& CountdownOf(Text& label) {
  Countdown* countdown = label.object.Find<Countdown>();
  return countdown ? *countdown : label.object.Add<Countdown>();
}
}  // namespace

void Countdown::Until(Text& label, DateTime end, Wording wording, Action ended) {
  Show(label, [end, wording = std::move(wording)] {
    return wording(std::max(end - MasterInfo::GetCurrentDateTime(), TimeSpan()));
  });
  CountdownOf(label).end = end;
  CountdownOf(label).ended = std::move(ended);
}

void Countdown::Show(Text& label, std::function<std::string()> text) {
  Countdown& countdown = CountdownOf(label);
  countdown.text = std::move(text);
  countdown.ended = nullptr;
  countdown.Write();
}

void Countdown::OnFrame() {
  constexpr double kStep = 0.25;  // seconds; at a whole one the shown seconds would now and then skip
  const DateTime now = MasterInfo::GetCurrentDateTime();
  const bool isOver = ended && now >= end;
  if (isOver || std::abs((now - written).TotalSeconds()) >= kStep) Write();
  if (isOver) std::exchange(ended, nullptr)();
}

void Countdown::Write() {
  written = MasterInfo::GetCurrentDateTime();
  if (text) object.Get<Text>().text = text();
}
