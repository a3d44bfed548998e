#include "data/modes/arena_season_data.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/game_data.h"
#include "data/static_table.h"

namespace {
constexpr int kStepsOfTier = 5, kIdsOfTier = 10;

std::vector<RewardData> WithGemsOfLeague(std::vector<RewardData> rewards, int leagueIndex) {
  constexpr int kFewestGems = 5;
  const float ratio = ArenaRankData::GetRewardRatioByLeague(leagueIndex);
  for (RewardData& reward : rewards)
    if (reward.type == ItemType::GEM)
      reward.quantity = std::max(int(std::nearbyint(ratio * float(reward.quantity))), kFewestGems);
  return rewards;
}
}  // namespace

// ---- one rank
std::string ArenaRankData::GetRankName() const {
  if (rankId >= ArenaRankID::CHALLENGER) return Localize("Challenger");
  const std::string step = ToRomanNumeral(kStepsOfTier - int(rankId) % kStepsOfTier);
  if (rankId > ArenaRankID::PLATINUM_1) return Localize("Diamond {0}", step);
  if (rankId > ArenaRankID::GOLD_1) return Localize("Platinum {0}", step);
  if (rankId > ArenaRankID::SILVER_1) return Localize("Gold {0}", step);
  if (rankId > ArenaRankID::BRONZE_1) return Localize("Silver {0}", step);
  return Localize("Bronze {0}", step);
}

float ArenaRankData::GetRewardRatioByLeague(int leagueIndex) {
  switch (leagueIndex) {
    case 10: return .3f;
    case 11: return .4f;
    case 12: return .5f;
    case 13: return .6f;
    case 14: return .8f;
    default: return 1;
  }
}

std::vector<RewardData> ArenaRankData::GetDailyRewards(int leagueIndex) const {
  return WithGemsOfLeague(dailyRewards, leagueIndex);
}

std::vector<RewardData> ArenaRankData::GetSeasonRewards(int leagueIndex) const {
  return WithGemsOfLeague(seasonRewards, leagueIndex);
}

// ---- all of them
const ArenaRankData* ArenaSeasonData::GetRankByPoint(int point) const {
  if (point <= 0 && !rankDatas.empty()) return &rankDatas.front();
  for (const ArenaRankData& rank : std::views::reverse(rankDatas))
    if (rank.minPoint <= point) return &rank;
  DebugCustom::LogError(Format("Rank data not found, point={0}", point));
  return nullptr;
}

const ArenaRankData* ArenaSeasonData::GetRankDataById(ArenaRankID id) const {
  const auto rank = std::ranges::find(rankDatas, id, &ArenaRankData::rankId);
  if (rank != rankDatas.end()) return &*rank;
  DebugCustom::LogError("Rank data not found=" + NameOrNumber(id));
  return nullptr;
}

const ArenaRankData* ArenaSeasonData::GetNextRank(const ArenaRankData& rank) const {
  if (rank.rankId >= ArenaRankID::CHALLENGER) return nullptr;
  const int id = int(rank.rankId);
  const bool isLastOfTier = id % kStepsOfTier == kStepsOfTier - 1;
  return GetRankDataById(ArenaRankID(isLastOfTier ? (id / kIdsOfTier + 1) * kIdsOfTier : id + 1));
}

std::vector<RewardData> ArenaSeasonData::GetDailyRewards(int point, int leagueIndex) const {
  const ArenaRankData* rank = GetRankByPoint(point);
  return rank ? rank->GetDailyRewards(leagueIndex) : std::vector<RewardData>();
}
