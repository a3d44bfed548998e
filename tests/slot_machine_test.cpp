#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/records/user_campaign_data.h"
#include "event_fixture.h"
#include "events/slot_machine/slot_machine_rules.h"

namespace {
class SlotMachine : public EventTest {
protected:
  SlotMachine() { Announce(GameEvent::LUCKY_MACHINE, DateTime(2024, 5, 15)); }
  SlotMachineRules rules;
};
}  // namespace

TEST_F(SlotMachine, ASpinIsPaidAndSavedBeforeTheReelsTurn) {
  int stars = 0;
  for (int ticket = 0; ticket < 3; ++ticket) {
    const SlotSpin spin = rules.Spin().value();
    EXPECT_FALSE(spin.received.empty());
    stars += rules.data.GetData(spin.result)->starIncrease;
  }
  EXPECT_FALSE(rules.Spin());
  Crash();
  EXPECT_EQ(int(SlotMachineRules().run.stars), stars);
  EXPECT_EQ(Have(ItemType::EVENT_SLOT_MACHINE_TICKET), 0);
}

TEST_F(SlotMachine, RandomFragmentsTellWhoseTheyAre) {
  ItemUtils::Receive(ItemType::EVENT_SLOT_MACHINE_TICKET, 300, "");
  int fragments = 0;
  while (const std::optional<SlotSpin> spin = rules.Spin())
    for (const RewardData& reward : spin->received) {
      if (!reward.heroFragmentDetail) continue;
      ++fragments;
      EXPECT_NE(reward.heroFragmentDetail->id, HeroID::NONE);
    }
  EXPECT_GT(fragments, 10);
}

TEST_F(SlotMachine, TheReelsShowTheResultAndNoOther) {
  const SlotIcons icons{.count = 7, .brun = 0, .thor = 2, .heirani = 4, .mina = 6};
  const auto read = [](const std::array<int, 3>& line) {
    using enum SlotMachineResult;
    if (std::ranges::count(line, line[0]) < 3) return std::ranges::count(line, 6) > 0 ? MINA_X1 : MISS;
    return std::array{BRUN_X3, RANDOM_X3, THOR_X3, RANDOM_X3, HEIRANI_X3, RANDOM_X3, MINA_X3}.at(std::size_t(line[0]));
  };
  for (int result = 0; result < 7; ++result) {
    EXPECT_FALSE(rules.data.GetData(SlotMachineResult(result))->poolRewards.empty());
    for (int i = 0; i < 300; ++i) ASSERT_EQ(read(icons.Payline(SlotMachineResult(result))), SlotMachineResult(result));
  }
  EXPECT_EQ(icons.Around(0), (std::array{6, 0, 1}));
  EXPECT_EQ(icons.Around(6), (std::array{5, 6, 0}));
}

TEST_F(SlotMachine, AMilestoneIsClaimedOnceFromItsVeryNumberOfStars) {
  rules.run.stars = rules.data.starRewards.at(0).starRequire - 1;
  EXPECT_FALSE(rules.IsAnyMilestoneReady());
  rules.run.stars += 1;
  EXPECT_TRUE(rules.ClaimSlotMachineStarRewards(0));
  EXPECT_FALSE(rules.ClaimSlotMachineStarRewards(0));
}

TEST_F(SlotMachine, EmblemsWaitForSignatureItems) {
  rules.run.stars = 1'000'000;
  user.campaign.currentStageId = 700;
  for (int index = 0; const EventSlotStarRewardMilestone& milestone : rules.data.starRewards)
    EXPECT_NE(rules.ClaimSlotMachineStarRewards(index++), milestone.rewardData.IsTypeSignatureItem());
  EXPECT_FALSE(rules.IsAnyMilestoneReady());
  user.campaign.currentStageId = 701;
  EXPECT_TRUE(rules.IsAnyMilestoneReady());
}

TEST_F(SlotMachine, ARunWithoutMoneyReachesTheThirdMilestone) {
  CollectTheFreeItemsOf(GameEvent::LUCKY_MACHINE);
  while (rules.Spin()) {
  }
  EXPECT_EQ(rules.StateOfMilestone(2), RewardState::READY);
}
