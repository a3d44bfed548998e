#include "core/ids/artifacts.h"

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/profile/vip_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/artifact_data.h"
#include "player_fixture.h"
#include "progression/artifacts/artifact_growth.h"

namespace {
class Artifacts : public PlayerTest {
protected:
  UserArtifactData& record = user.artifacts;
  UIManager& manager = Object::Instantiate("ui/ui_manager").Get<UIManager>();
};

TEST_F(Artifacts, FragmentsThatAreEnoughLightTheDotAndBecomeOneOfTheirKindOrTier) {
  for (const ArtifactID id : {ArtifactID::EmberCrown, ArtifactID::UniversalSR}) {
    const int required = ArtifactUtils::GetRequiredFragments(id);
    record.ReceiveFragment(id, required - 1);
    EXPECT_FALSE(record.IsNotifyExchangeFragment());
    EXPECT_NE(ArtifactGrowth::UnlockRequirement(id).WhyNot(), "");
    record.ReceiveFragment(id, 1);
    EXPECT_TRUE(record.IsNotifyExchangeFragment());

    ArtifactGrowth::UnlockRequirement(id).price.Pay("test");
    ArtifactGrowth::Unlock(id);
    EXPECT_EQ(record.GetFragments(id), 0);
    EXPECT_EQ(GameData::staticData.artifacts->GetData(record.inventory.back().Kind())->tier, Tier::SR);
  }
  EXPECT_EQ(record.inventory.at(0).Kind(), ArtifactID::EmberCrown);
}

TEST_F(Artifacts, OfANewerVersionAreKeptButNeitherListedNorExchanged) {
  record.ReceiveNewArtifact(ArtifactID(77), 1);
  for (const ArtifactID id : {ArtifactID(77), ArtifactID(1007)}) record.ReceiveFragment(id, 500);
  EXPECT_FALSE(record.IsNotifyExchangeFragment());
  EXPECT_TRUE(ArtifactGrowth::GetOwned().empty());
  EXPECT_TRUE(ArtifactGrowth::GetFragmentsHeld().empty());
}

TEST_F(Artifacts, HaveOneWearerWhoWearsOnlyOneAndIsStrongerInBothKindsOfBattle) {
  for (const HeroID id : {HeroID::DALTON, HeroID::PAVEL}) user.heroes.ReceiveHero(id, Quality::RARE, 60);
  const UserHero &dalton = *user.heroes.GetData(HeroID::DALTON), &pavel = *user.heroes.GetData(HeroID::PAVEL);
  const auto power = [&] { return std::pair(dalton.GetCombatPower(false), dalton.GetCombatPower(true)); };
  record.ReceiveNewArtifact(ArtifactID::MoorLantern, 2);
  const auto bare = power();
  record.Equip(1, dalton.id);
  const auto wearing = power();
  ArtifactGrowth::LevelUp(*record.Find(1));
  EXPECT_TRUE(wearing.first > bare.first && wearing.second > bare.second);
  EXPECT_TRUE(power().first > wearing.first && power().second > wearing.second);

  record.Equip(2, dalton.id);
  EXPECT_EQ(record.Find(1)->equippedHeroId, 0);
  record.Equip(2, pavel.id);
  EXPECT_EQ(dalton.GetEquippedArtifact(), nullptr);
  EXPECT_EQ(power(), bare);
}

TEST_F(Artifacts, TakeDustUpToTheirHighestLevel) {
  record.ReceiveNewArtifact(ArtifactID::MoorLantern, 1);
  user.items.SetQuantity(ItemType::ARTIFACT_DUST, 60);
  const UserArtifact& lantern = record.inventory[0];
  while (ArtifactGrowth::LevelUpRequirement(lantern).WhyNot().empty()) {
    ArtifactGrowth::LevelUpRequirement(lantern).price.Pay("test");
    ArtifactGrowth::LevelUp(lantern);
  }
  EXPECT_EQ(lantern.GetLevel(), 10);
  EXPECT_EQ(user.items.GetQuantityHave(ItemType::ARTIFACT_DUST), 6);  // 540 experience, 10 a pinch
}

TEST_F(Artifacts, GuaranteedRewardsWaitForVip3AndComeOnceForEachTwentySummons) {
  ArtifactGrowth::Summon(41);
  EXPECT_EQ(record.totalSummons, 41);
  while (VipUtils::GetCurrentVipLevel() < 3) {
    EXPECT_NE(ArtifactGrowth::GuaranteeRequirement().WhyNot(), "");
    user.profile.vipPoints = user.profile.vipPoints + 50;
  }
  while (ArtifactGrowth::GuaranteeRequirement().WhyNot().empty()) ArtifactGrowth::ClaimGuarantee();
  Restart();
  EXPECT_EQ(user.artifacts.claimedGuarantee, 2);
}

TEST_F(Artifacts, AreSummonedAtTheRatesThatTheAltarShows) {
  constexpr int kSummons = 2000;
  const StaticArtifactData& table = *GameData::staticData.artifacts;
  ArtifactGrowth::Summon(kSummons);
  for (const ArtifactTierData& tier : table.tiers) {
    int drawn = record.GetFragments(ArtifactUtils::UniversalOf(tier.tier)) / tier.fragmentsSummoned;
    for (const ArtifactData& kind : table)
      if (kind.tier == tier.tier)
        drawn += record.GetFragments(kind.id) / tier.fragmentsSummoned +
                 int(std::ranges::count(record.inventory, kind.id, &UserArtifact::Kind));
    EXPECT_NEAR(float(drawn) / kSummons, tier.summonChance, .03f) << NameOf(tier.tier);
  }
}
}  // namespace
