// The arena's ranks and what they bring: content/tables/arena_season.json. Its shop is in token_shops.json.
#pragma once
#include "data/reward.h"
#include "engine/base/color.h"

// clang-format off
ENUM(ArenaRankID,
     BRONZE_5 = 0, BRONZE_4, BRONZE_3, BRONZE_2, BRONZE_1,
     SILVER_5 = 10, SILVER_4, SILVER_3, SILVER_2, SILVER_1,
     GOLD_5 = 20, GOLD_4, GOLD_3, GOLD_2, GOLD_1,
     PLATINUM_5 = 30, PLATINUM_4, PLATINUM_3, PLATINUM_2, PLATINUM_1,
     DIAMOND_5 = 40, DIAMOND_4, DIAMOND_3, DIAMOND_2, DIAMOND_1,
     CHALLENGER = 100)
// clang-format on

struct ArenaRankData {
  std::string GetRankName() const;  // "Silver II", in the player's language

  // Lower leagues get only a part of the gems here, and of all that the world boss pays.
  static float GetRewardRatioByLeague(int leagueIndex);
  std::vector<RewardData> GetDailyRewards(int leagueIndex) const;
  std::vector<RewardData> GetSeasonRewards(int leagueIndex) const;

  ArenaRankID rankId = ArenaRankID::BRONZE_5;
  Color colorText;
  std::string icon;
  int minPoint = 0;
  int returnPoint = 0;  // with which who ends a season here begins the next
  std::vector<RewardData> dailyRewards, seasonRewards;
  FIELDS(rankId, colorText, icon, minPoint, returnPoint, dailyRewards, seasonRewards)
};

struct ArenaSeasonData {
  static constexpr const char* kFile = "tables/arena_season";
  static constexpr int NUMBER_BATTLE_DOUBLE_POINT = 10;  // the first of a season

  // None is logged.
  const ArenaRankData* GetRankByPoint(int point) const;
  const ArenaRankData* GetRankDataById(ArenaRankID id) const;
  // None above the last numbered rank: no road leads to the challengers.
  const ArenaRankData* GetNextRank(const ArenaRankData& rank) const;

  std::vector<RewardData> GetDailyRewards(int point, int leagueIndex) const;
  std::vector<RewardData> GetSeasonRewards(int point, int leagueIndex) const;  // none without a point

  std::vector<ArenaRankData> rankDatas;  // the lowest first
  std::vector<HeroID> sellHeroIds;       // whose fragments the shop begins with
  FIELDS(rankDatas, sellHeroIds)
};
