// What is fixed for the weeks of a featured hero, whoever he is: content/tables/hero_evolution.json.
#pragma once
#include "data/events/event_time_data.h"
#include "data/events/game_event_data.h"

// A grade of the hero, and the two packages that it opens.
struct EventHeroEvolutionRequirementData {
  Quality rarity = Quality::COMMON;
  int freeFragments = 0;
  std::vector<RewardData> freeRewards;
  int paidLimit = 0;  // in one run
  int paidGems = 0, paidFragments = 0;
  std::vector<RewardData> paidRewards;
  float priceUsd = 0;
  FIELDS(rarity, freeFragments, freeRewards, paidLimit, paidGems, paidFragments, paidRewards, priceUsd)

  // A faction's evolution stones become those of the hero's own.
  std::vector<RewardData> GetFreeRewards(HeroID heroId) const;
  std::vector<RewardData> GetPaidRewards(HeroID heroId) const;
};

struct EventEvolutionScrollOffer {
  int quantityReceive = 0;
  int priceGems = 0;
  float priceUsd = 0;
  std::string product;  // of one for money
  int dailyLimit = 0;
  float valueBonus = 0;  // shown as a share on top
  FIELDS(quantityReceive, priceGems, priceUsd, product, dailyLimit, valueBonus)

  int VipPoints() const;
  std::vector<RewardData> GetRewards() const;
};

struct EventHeroEvolutionData {
  static constexpr char kFile[] = "tables/hero_evolution";
  static constexpr float RATE_SR = .2f, RATE_LIMITED_HERO = .1f;  // the second is a share of the first

  int turn = 0;  // among the timed events, on our own server
  int dailyAd = 2, dailyAdFragments = 5;
  // Saves know the rows of these three by their place.
  std::vector<EventHeroEvolutionRequirementData> requirements;
  std::vector<EventAccumulateRewardData> accumulateRewards;  // for so many rolls
  std::vector<EventEvolutionScrollOffer> scrollOffers;
  FIELDS(turn, dailyAd, dailyAdFragments, requirements, accumulateRewards, scrollOffers)

  int GetMaxAccumulateRolls() const { return accumulateRewards.empty() ? 0 : accumulateRewards.back().requirements; }
  RewardData GetDailyAdRewards(HeroID heroId) const;
  static std::vector<RewardData> GetSummonRewards(HeroID heroId, int times);  // one for each roll

  // The heroes whose weeks the server has announced.
  static inline std::vector<EventHeroEvolutionRemoteData> remoteData;
  static const EventHeroEvolutionRemoteData* GetRemoteData(HeroID heroId);
  static std::int64_t GetTimeBegin(HeroID heroId);  // 0 for one who was not
  static bool IsOpen(HeroID heroId);
};
