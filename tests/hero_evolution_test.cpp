#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/records/user_hero_data.h"
#include "event_fixture.h"
#include "events/hero_evolution/evolution_rules.h"
#include "purchases/catalogue.h"

namespace {
class HeroEvolution : public EventTest {
protected:
  HeroEvolution() {
    EventHeroEvolutionData::remoteData = {
        {.heroId = HeroID::MINA, .timeBegin = DateTime(2024, 5, 15).UnixMilliseconds(), .dayDuration = 10},
        {.heroId = HeroID::NYX, .timeBegin = 0, .dayDuration = 10}};
  }
  static EvolutionRules Mina() { return EvolutionRules(HeroID::MINA); }
  int Fragments() const { return user.heroes.GetQuantityFragmentHave(HeroID::MINA); }
  static std::string Listed(const std::vector<RewardData>& rewards) {
    std::string text;
    for (const RewardData& reward : rewards) text += Format("{0}x{1} ", int(reward.type), reward.quantity);
    return text;
  }
};
}  // namespace

TEST_F(HeroEvolution, PackagesHoldTheHerosFragmentsAndHisFactionsStones) {
  const std::vector<RewardData> stones{{ItemType::EVOLUTION_STONE_WATER, 7}, {ItemType::EVOLUTION_STONE_RANDOM, 2}};
  const EventHeroEvolutionRequirementData step{
      .freeRewards = stones, .paidGems = 100, .paidFragments = 30, .paidRewards = stones, .priceUsd = 4.99f};
  EXPECT_EQ(Listed(step.GetFreeRewards(HeroID::MINA)), "41x7 40x2 ");
  EXPECT_EQ(Listed(step.GetPaidRewards(HeroID::NYX)), "1001x30 46x7 40x2 11x100 1x300 ");
}

TEST_F(HeroEvolution, StepsOpenWithTheHerosGradeAndPayOnce) {
  EXPECT_EQ(Mina().StateOfFreePackage(0), RewardState::LOCKED);
  user.heroes.ReceiveHero(HeroID::MINA, Mina().data.requirements.at(1).rarity, 1);
  EXPECT_FLOAT_EQ(Mina().Progress(), .25f);
  for (const int step : {1, 1, 2}) Mina().ClaimFreeRewards(step);
  EXPECT_EQ(Fragments(), Mina().data.requirements.at(1).freeFragments);
}

TEST_F(HeroEvolution, RollsCostAScrollEachAndCountForMilestonesInAnyOrder) {
  ItemUtils::Receive(ItemType::SUMMON_SCROLL_LIMITED, 39, "");
  for (int i = 0; i < 3; ++i) EXPECT_EQ(Mina().Summon(10).size(), 10u);
  EXPECT_TRUE(Mina().Summon(10).empty());
  Crash();
  EXPECT_EQ(Have(ItemType::SUMMON_SCROLL_LIMITED), 9);
  const int rolled = Fragments();
  for (const int milestone : {1, 1, 3}) Mina().ClaimAccumulate(milestone);
  EXPECT_EQ(Fragments() - rolled, Mina().data.accumulateRewards.at(1).rewards.quantity);
}

TEST_F(HeroEvolution, AdsAndScrollsComeBackEachDay) {
  const int price = Mina().data.scrollOffers.at(0).priceGems;
  ItemUtils::Receive(ItemType::GEM, 5 * price - 1 - Have(ItemType::GEM), "");
  for (const int day : {15, 16}) {
    GoTo(DateTime(2024, 5, day));
    for (int i = 0; i < 3; ++i) Mina().GiveAdFragments(), Mina().BuyScrollsForGems(0);
  }
  EXPECT_EQ(Fragments(), 2 * 2 * 5);
  EXPECT_EQ(Have(ItemType::SUMMON_SCROLL_LIMITED), 4);
  GoTo(DateTime(2024, 5, 17));
  EXPECT_FALSE(Mina().BuyScrollsForGems(0)) << "one gem is missing";
}

TEST_F(HeroEvolution, ForgottenWeeksPayWhatWasBoughtAndNothingFreeAgain) {
  EXPECT_FALSE(events.evolution.GetData(HeroID::NYX));
  user.heroes.ReceiveHero(HeroID::MINA, Quality::IMMORTAL_VI, 1);
  Mina().ClaimFreeRewards(0);
  const int claimed = Fragments();
  GoTo(DateTime(2024, 5, 25));
  events.CheckDataTime();
  Mina().ClaimFreeRewards(0);
  Mina().GiveAdFragments();
  Catalogue::Find("com.fellmarch.event.evolution.package.1")->pay({.purpose = ToText(EvolutionOrder{HeroID::MINA})});
  EXPECT_EQ(Fragments() - claimed, Mina().data.requirements.at(0).paidFragments);
}

TEST_F(HeroEvolution, WhoReturnsMonthsLaterBeginsAnewAndWhoseWeeksAreMovedGoesOn) {
  const auto announce = [&](DateTime begin) {
    EventHeroEvolutionData::remoteData.at(0).timeBegin = begin.UnixMilliseconds();
    GoTo(begin);
    events.CheckDataTime();
    return events.evolution.GetData(HeroID::MINA)->totalSummons;
  };
  events.evolution.GetData(HeroID::MINA)->totalSummons = 30;
  EXPECT_EQ(announce(DateTime(2024, 5, 17)), 30);
  EXPECT_EQ(announce(DateTime(2024, 8, 1)), 0);
}

TEST_F(HeroEvolution, TheAdsOfARunWinTheHeroWhoseFirstPackageReachesTheFirstMilestone) {
  for (int day = 15; day < 25; ++day) {
    GoTo(DateTime(2024, 5, day));
    while (Mina().AdsLeft() > 0) Mina().GiveAdFragments();
  }
  ASSERT_TRUE(user.heroes.IsReadySummon(HeroID::MINA));
  user.heroes.ReceiveHero(HeroID::MINA, Quality::COMMON, 1);
  Mina().ClaimFreeRewards(0);
  Mina().Summon(10);
  EXPECT_EQ(Mina().StateOfMilestone(0), RewardState::READY);
}
