#include "data/profile/vip_data.h"
#include "data/records/user_profile_data.h"
#include "data/talents/talent_data.h"
#include "player_fixture.h"
#include "shop/vip/vip_description.h"

namespace {
class Vip : public PlayerTest {};
}  // namespace

TEST_F(Vip, PointsFollowFromTheStoresPrices) {
  EXPECT_EQ(VipUtils::GetVipPointByPrice(0.99f), 60);
  EXPECT_EQ(VipUtils::GetVipPointByPrice(99.99f), 6480);
  ExpectError("Not implements=3.99");
  EXPECT_EQ(VipUtils::GetVipPointByPrice(3.99f), 0);
}

TEST_F(Vip, ALevelBeginsWithItsLastPoint) {
  for (const VipData& row : *GameData::staticData.vip) {
    EXPECT_EQ(VipUtils::GetVipByPoint(row.point), row.id);
    if (row.id > 0) EXPECT_EQ(VipUtils::GetVipByPoint(row.point - 1), row.id - 1);
  }
}

TEST_F(Vip, APremiumMembersDiscountIsNotAddedToThatOfTheLevel) {
  const auto discountAt = [this](int level) {
    user.profile.vipPoints = GameData::staticData.vip->GetData(level)->point;
    return VipUtils::GetDiscountChestPrice();
  };
  EXPECT_FLOAT_EQ(discountAt(4), 0.05f);
  user.profile.PurchasePremiumMember(7);
  EXPECT_FLOAT_EQ(discountAt(4), 0.1f);
  EXPECT_FLOAT_EQ(discountAt(10), 0.2f);
}

// Whoever buys something rises, whether he wants to or not. The first level ends the x2 video of the idle chest, which
// also doubles what a talent adds.
TEST_F(Vip, NoLevelTakesAwayWhatTheOneBeforeItGave) {
  const TalentData& talent = *GameData::staticData.talents->Find(TalentID::INCREASE_IDLE_REWARDS);
  const float video = 1 + talent.GetValueBonus(talent.GetMaxLevel(), false);
  VipData before{.afkGoldBonus = video, .afkTokenBonus = video};
  for (const VipData& row : *GameData::staticData.vip) {
    if (row.id == 0) continue;
    SCOPED_TRACE(Format("level {0}", row.id));
    for (float VipData::* share :
         {&VipData::afkExpBonus, &VipData::afkGoldBonus, &VipData::afkTokenBonus, &VipData::pvpAttackBonus,
          &VipData::pvpHpBonus, &VipData::discountPriceChest, &VipData::summonRateIncrease})
      EXPECT_GE(row.*share, before.*share);
    for (int VipData::* amount :
         {&VipData::dailyFreeGold, &VipData::dailyFreeGems, &VipData::dailyGoldFarmingExtraTurns,
          &VipData::dailyBossHuntingExtraTurns, &VipData::dailyWorldBossExtraTurns})
      EXPECT_GE(row.*amount, before.*amount);
    before = row;
  }
}

TEST_F(Vip, EachLevelsPageTellsOfTheFasterIdleRewardsThatItHas) {
  for (const VipData& row : *GameData::staticData.vip) {
    user.profile.vipPoints = row.point;
    const auto isFaster = [](const VipBenefit& benefit) { return benefit.what.ends_with("in only 6 hours"); };
    EXPECT_EQ(std::ranges::any_of(ListVipBenefits(row.id, row.id - 1), isFaster), VipUtils::IsUnlockX2IdleSpeed())
        << row.id;
  }
}

TEST_F(Vip, EachPageTellsWhatOtherScreensAskItsLevelFor) {
  const auto find = [](int level) {
    const std::vector<VipBenefit> all = ListVipBenefits(level, level - 1);
    const auto found = std::ranges::find(all, "Guaranteed artifact rewards", &VipBenefit::what);
    return found == all.end() ? "" : found->isNew ? "new" : "known";
  };
  EXPECT_STREQ(find(2), "");
  EXPECT_STREQ(find(3), "new");
  EXPECT_STREQ(find(4), "known");
}

TEST_F(Vip, ALevelThatIsNotThereHasNoBenefits) {
  ExpectError("Vip id not found=99");
  EXPECT_TRUE(ListVipBenefits(99, 98).empty());
}

TEST_F(Vip, WhoRisesSeveralLevelsAtOnceSeesAllThatIsNewToHim) {
  const auto countNew = [](int levelBefore) {
    return std::ranges::count_if(ListVipBenefits(5, levelBefore), &VipBenefit::isNew);
  };
  const std::vector<VipBenefit> all = ListVipBenefits(5, 0);
  EXPECT_EQ(countNew(0), std::ssize(all) - std::ranges::count_if(all, &VipBenefit::isNote));
  EXPECT_LT(countNew(4), countNew(0));
}

TEST_F(Vip, TheDiscountLowersTheGemsThatChestsCost) {
  EXPECT_EQ(VipUtils::GetCostDeluxeChestX1(), 300);
  user.profile.PurchasePremiumMember(7);  // a tenth less
  const struct {
    int cost, expected;
  } cases[]{{VipUtils::GetCostDeluxeChestX1(), 270},       {VipUtils::GetCostDeluxeChestX10(), 2430},
            {VipUtils::GetCostGemstoneChestRareX1(), 180}, {VipUtils::GetCostGemstoneChestRareX10(), 1620},
            {VipUtils::GetCostGearChestX1(), 270},         {VipUtils::GetCostGearChestX10(), 2430},
            {PremiumUtils::GetCostGearChestX1(), 270}};
  for (const auto& [cost, expected] : cases) EXPECT_EQ(cost, expected);
}
