#include "data/records/ended_periods.h"

#include <algorithm>

#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"
#include "engine/base/json_values.h"

namespace {
template <class Record>
void TakeBack(const std::string& lost, const char* member, Record& record) {
  const std::optional<std::string> part = JsonAt(lost, member);
  if (!part) return;
  record = FromText<Record>(MergeJson(ToText(record), *part), member, Reading::SAVE);
  record.isDataChanged = true;
}
}  // namespace

bool EndedPeriods::Has(const std::string& name, DateTime start) const {
  return std::ranges::any_of(ended, [&](const Ended& kept) { return kept.name == name && kept.start == start; });
}

void EndedPeriods::Change(const std::string& name, DateTime from, DateTime to, const std::function<void()>& end) {
  constexpr int kMostOfOneName = 2;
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
  if (std::ranges::count(ended, name, &Ended::name) > kMostOfOneName)
    ended.erase(std::ranges::find(ended, name, &Ended::name));

  TakeBack(back, "/items", user.items);
  TakeBack(back, "/missions", user.missions);
  TakeBack(back, "/purchases", user.purchases);
  TakeBack(back, "/challenges", user.challenges);
  TakeBack(back, "/maze", user.maze);
  TakeBack(back, "/events", user.events);  // the last, for this is a part of it
}
