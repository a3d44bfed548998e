#include "data/records/ended_periods.h"

#include <algorithm>

#include "data/records/user_event_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/base/json_values.h"

bool EndedPeriods::Has(const std::string& name, DateTime start) const {
  return std::ranges::any_of(ended, [&](const Ended& kept) { return kept.name == name && kept.start == start; });
}

bool EndedPeriods::ReachBackTo(const std::string& name, DateTime start) const {
  return std::ranges::any_of(ended, [&](const Ended& kept) { return kept.name == name && kept.start <= start; });
}

namespace {
// What was paid for in money and lasts for a time: passes, and runs of events in which he has bought something.
std::ptrdiff_t CountPaid(const UserData& user) {
  const UserEventData& events = user.events;
  return user.purchases.isPurchasedBattlePass + user.maze.isPurchasedPass + user.maze.isPurchasedPassPremium +
         std::ssize(events.isPurchasedBattlePass) +
         std::ranges::count_if(events.All(), [](const UserEventBase* run) { return run->moneyPaid > 0; }) +
         std::ranges::count_if(events.evolution.activatedData,
                               [](const auto& run) { return !run.second.packagePaidClaimed.empty(); });
}
}  // namespace

void EndedPeriods::Change(const std::string& name, DateTime from, DateTime to, const std::function<void()>& end) {
  constexpr int kMostUnpaid = 10;  // of one name
  UserData& user = User();
  const std::string before = user.GetJsonUserData();
  const std::ptrdiff_t paid = CountPaid(user);
  end();
  const bool isPaid = CountPaid(user) < paid;
  const std::string lost = WhatWasOtherwise(before, user.GetJsonUserData());
  user.events.isDataChanged = true;

  std::string back = "{}";
  std::erase_if(ended, [&](const Ended& kept) {
    const bool isBack = kept.name == name && kept.start == to;
    if (isBack) back = kept.lost;
    return isBack;
  });
  if (lost != "{}") ended.push_back({name, from, lost, isPaid});  // else nobody has played it
  // The oldest makes room for this one.
  const auto mayGo = [&](const Ended& kept) { return kept.name == name && !kept.isPaid; };
  if (std::ranges::count_if(ended, mayGo) > kMostUnpaid)
    ended.erase(std::ranges::min_element(ended.begin(), ended.end() - 1, {},
                                         [&](const Ended& kept) { return std::pair(!mayGo(kept), kept.start); }));

  user.TakeBack(back);  // this, too, is a part of the save
}
