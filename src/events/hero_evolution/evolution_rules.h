// The weeks of one featured hero: packages for his grades, a summon that favours him, and scrolls for it. What gives
// something here also saves and tells the screens (EventItemChanged). One is made for each question, and not kept.
#pragma once
#include "data/events/hero_evolution_data.h"
#include "data/records/user_event_evolution.h"
#include "data/reward_state.h"
#include "purchases/catalogue.h"

// All heroes share the products, so a purchase says whose it is.
struct EvolutionOrder {
  HeroID heroId{};
  FIELDS(heroId)
};

class EvolutionRules {
public:
  explicit EvolutionRules(HeroID heroId);
  const HeroID heroId;
  const EventHeroEvolutionData& data;

  // ---- the steps of his evolution
  bool IsReached(int step) const;
  float Progress() const;  // 0 at the first step, 1 at the last
  RewardState StateOfFreePackage(int step) const;
  void ClaimFreeRewards(int step);
  int PaidPackagesLeft(int step) const;
  static std::string PackageProduct(int step);
  void ClaimPaidRewards(int step);  // it has been paid for

  // ---- the scroll shop
  int StockLeft(int offer) const;                            // today
  bool BuyScrollsForGems(int offer);                         // false: too few gems
  void ClaimShop(int offer, const Purchase& purchase = {});  // they have been paid for

  // ---- the summon
  std::vector<RewardData> Summon(int times);  // a reward for each roll; none with too few scrolls
  int TotalSummons() const { return run ? run->totalSummons : 0; }
  RewardData MilestoneReward(int index) const;
  RewardState StateOfMilestone(int index) const;
  void ClaimAccumulate(int index);
  int AdsLeft() const;  // today
  void GiveAdFragments();
  bool IsSummonNotified() const;  // an ad or a milestone waits

private:
  UserEventEvolution* run;  // none when his weeks are over and forgotten: only what is paid for still comes

  const EventHeroEvolutionRequirementData& Step(int step) const { return data.requirements.at(std::size_t(step)); }
  static void Give(const std::vector<RewardData>& rewards, const std::string& trackingPosition);
};
