#include "data/records/ended_periods.h"

#include <algorithm>

#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "engine/base/json_values.h"

bool EndedPeriods::Has(const std::string& name, DateTime start) const {
  return std::ranges::any_of(ended, [&](const Ended& kept) { return kept.name == name && kept.start == start; });
}

bool EndedPeriods::ReachBackTo(const std::string& name, DateTime start) const {
  return std::ranges::any_of(ended, [&](const Ended& kept) { return kept.name == name && kept.start <= start; });
}

void EndedPeriods::Change(const std::string& name, DateTime from, DateTime to, const std::function<void()>& end) {
  constexpr int kMostOfOneName = 3;
  UserData& user = User();
  const std::string before = user.GetJsonUserData();
  end();
  const std::string lost = WhatWasOtherwise(before, user.GetJsonUserData());
  user.events.isDataChanged = true;

  std::string back = "{}";
  std::erase_if(ended, [&](const Ended& kept) {
    const bool isBack = kept.name == name && kept.start == to;
    if (isBack) back = kept.lost;
    return isBack;
  });
  if (lost != "{}") ended.push_back({name, from, lost});  // else nobody has played it
  // The oldest makes room for this one. What was paid for while the date lay ahead waits until that has come.
  if (std::ranges::count(ended, name, &Ended::name) > kMostOfOneName)
    ended.erase(std::ranges::min_element(ended.begin(), ended.end() - 1, {},
                                         [&](const Ended& kept) { return std::pair(kept.name != name, kept.start); }));

  user.TakeBack(back);  // this, too, is a part of the save
}
