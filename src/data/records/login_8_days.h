// A new player's calendar: eight days from his first login, each with a gift and a pack for money.
#pragma once
#include "data/reward.h"
#include "engine/base/date_time.h"

struct Login8DayData {
  std::vector<RewardData> GetRewards(bool isFree) const;
  bool IsClaimed(bool isFree) const;
  DateTime GetDayAvailable() const;

  int dayIndex = 0;
  RewardData freeReward, paidReward;
  int keys = 0, gold = 0, tokens = 0;  // the rest of the pack
  FIELDS(dayIndex, freeReward, paidReward, keys, gold, tokens)
};

struct Login8DayCalendar {
  static constexpr const char* kFile = "tables/login_8_days";

  std::string product;  // of every day's pack
  float priceUSD = 0;
  std::vector<Login8DayData> listData;
  FIELDS(product, priceUSD, listData)
};
