#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "event_fixture.h"
#include "events/legion_war/legion_war_rules.h"

namespace {
class LegionWar : public EventTest {
protected:
  using enum LegionSide;
  LegionWar() { Announce(GameEvent::LEGION_WAR, DateTime(2024, 5, 15)); }
  void Pick(int index) {
    for (const LegionSide side : {ANGEL, DEVIL}) rules.SelectLegionReward(side, index);
  }
  LegionWarRules rules;
};
}  // namespace

TEST_F(LegionWar, LegionsGrowWithTheirLevel) {
  for (const auto& [level, hp] : {std::pair{1, 10}, {2, 10}, {3, 15}, {4, 20}, {5, 20}, {6, 25}, {10, 25}})
    EXPECT_EQ(EventLegionWarData::GetLegionMaxHp(level), hp);
}

TEST_F(LegionWar, AnAttackNeedsBothPrizesAndAHorn) {
  rules.SelectLegionReward(ANGEL, 0);
  EXPECT_FALSE(rules.BattleLegionWar());
  rules.SelectLegionReward(DEVIL, 0);
  EXPECT_TRUE(rules.BattleLegionWar());
  EXPECT_TRUE(rules.run.isBattling);
  EXPECT_FALSE(rules.BattleLegionWar());
  EXPECT_EQ(int(rules.run.totalAttacks), 1);
}

TEST_F(LegionWar, TwoThatFallTogetherEndOneRoundAndTheirPrizesOutliveAKill) {
  Pick(0);
  const int gems = Have(ItemType::GEM);
  rules.run.angelCurHp = rules.run.devilCurHp = 0;  // no block saves them
  rules.run.angelLevel = 2;
  rules.BattleLegionWar();
  Crash();
  const UserEventLegionWar& run = LegionWarRules().run;
  EXPECT_EQ(Have(ItemType::GEM) - gems, 2 * rules.data.poolRewards.at(0).reward.quantity);
  EXPECT_EQ((std::array<int, 5>{run.roundIndex, run.angelCurHp, run.devilCurHp, run.angelRewardIndex, run.devilLevel}),
            (std::array{1, 15, 10, -1, 2}));
  EXPECT_FALSE(run.isBattling);
}

TEST_F(LegionWar, TheSurvivorKeepsItsWoundsAndItsPrize) {
  Pick(1);
  rules.run.angelCurHp = 0;
  rules.run.devilCurHp = 9;
  const LegionAttack attack = rules.BattleLegionWar().value();
  Pick(2);
  EXPECT_EQ(int(rules.run.devilCurHp), 9 - attack.devil.damage);
  EXPECT_EQ(int(rules.run.devilRewardIndex), 1);
  EXPECT_EQ(int(rules.run.angelRewardIndex), 2);
}

TEST_F(LegionWar, APickHoldsOneOfAPrizeAndLaterPrizesWaitForTheirRound) {
  rules.run.rewardClaimed[1] = rules.data.poolRewards.at(1).limit - 1;
  rules.SelectLegionReward(DEVIL, 1);
  EXPECT_EQ(rules.GetLegionRewardRemaining(ANGEL, 1), 0);
  EXPECT_EQ(rules.GetLegionRewardRemaining(DEVIL, 1), 1);
  for (const int refused : {1, 4, -1, 99}) rules.SelectLegionReward(ANGEL, refused);
  EXPECT_FALSE(rules.PrizeOf(ANGEL));
  rules.run.roundIndex = rules.data.poolRewards.at(4).roundIndex;
  EXPECT_EQ(rules.StateOfPrize(ANGEL, 4), RewardState::READY);
}

TEST_F(LegionWar, TheServerNamesThePoolsHeroes) {
  using enum HeroID;
  using Heroes = std::vector<HeroID>;
  for (const auto& [named, shown] : {std::pair<Heroes, Heroes>{{HEIRANI, JUSTER}, {HEIRANI, JUSTER}},
                                     {{NYX, MERCURY}, {NYX, MERCURY}},
                                     {{HeroID(999), JUSTER}, {MERCURY, JUSTER}},
                                     {{HEIRANI}, {MERCURY, NYX}}}) {
    GameConfig::Instance()->eventLegionWarHeroes = named;
    Heroes inPool;
    for (int index = 0; const auto prize = rules.data.GetRewardByIndex(index); ++index)
      if (prize->heroFragmentDetail) inPool.push_back(prize->heroFragmentDetail->id);
    EXPECT_EQ(inPool, shown);
  }
}

TEST_F(LegionWar, ARunWithoutMoneyClaimsHalfTheMilestonesInTheirOrder) {
  CollectTheFreeItemsOf(GameEvent::LEGION_WAR);
  do Pick(0);
  while (rules.BattleLegionWar());
  EXPECT_EQ(int(rules.run.horns), 0) << "there was always a prize to pick";
  EXPECT_FALSE(rules.ClaimLegionMilestoneReward(1));
  for (int index = 0; index < 4; ++index) EXPECT_TRUE(rules.ClaimLegionMilestoneReward(index));
  EXPECT_FALSE(rules.ClaimLegionMilestoneReward(3));
}
