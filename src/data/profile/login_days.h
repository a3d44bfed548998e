// The login calendar of thirty days. A day waits until it is claimed; after the last one the next cycle begins.
#pragma once
#include "data/reward.h"
#include "data/static_table.h"

struct Login30DayRewardData {
  bool isX2 = false;  // a video doubles it
  RewardData rewardData;
  FIELDS(isX2, rewardData)
};

struct Login30DayData {
  int dayIndex = 0;                             // from 0
  std::vector<Login30DayRewardData> monthData;  // by cycle; the last one stays for good
  FIELDS(dayIndex, monthData)

  const Login30DayRewardData& GetLoginRewardData(int cycle) const {
    return monthData.at(std::min(std::size_t(std::max(cycle, 0)), monthData.size() - 1));
  }
};

struct StaticLogin30DayData : StaticTable<Login30DayData, &Login30DayData::dayIndex> {
  StaticLogin30DayData() : StaticTable("tables/login_30_days") {}
};
