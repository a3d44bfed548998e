#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/records/user_ability_data.h"
#include "data/talents/talent_data.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "engine_fixture.h"

namespace {
class Talents : public EngineTest {
protected:
  Talents() { User().Forget(); }
  ~Talents() override {
    User().Forget();
    MasterInfo::Forget();
    UseRealDeviceClock();
  }
  UserAbilityData& abilities = User().abilities;
};
}  // namespace

TEST_F(Talents, GrowFasterBeyondTheirNormalLevel) {
  TalentData talent{.tier = Tier::R, .maxValue = 0.2f, .growthAfterNormalLevel = 0.001f};
  EXPECT_FLOAT_EQ(talent.GetValueBonus(50, false), 0.1f);
  EXPECT_FLOAT_EQ(talent.GetValueBonus(150, false), 0.35f);
}

TEST_F(Talents, AreDrawnUntilAllAreComplete) {
  EXPECT_EQ(abilities.GetGoldRequireUpgradeNextTalent(), 1000);
  const int levels = GameData::staticData.talents->GetMaxUpgradePoints();
  for (int level = 0; level < levels; ++level) {
    if (level == 30) {
      EXPECT_EQ(abilities.GetGoldRequireUpgradeNextTalent(), 7090);
      EXPECT_EQ(abilities.GetTalentPointRequireUpgradeNextTalent(), 2);
    }
    ASSERT_NE(abilities.UpgradeRandomTalent(), TalentID::NONE);
  }
  EXPECT_EQ(abilities.UpgradeRandomTalent(), TalentID::NONE);
  for (const TalentData& talent : *GameData::staticData.talents)
    EXPECT_EQ(abilities.GetTalentLevel(talent.id), talent.GetMaxLevel());
  EXPECT_GT(TalentUtils::GetIdleRewardBonus(), 0);
}

TEST_F(Talents, PointsGatherInAStoreThatCanBeFull) {
  const DateTime start(2024, 5, 15);
  SetDeviceClock(start);
  MasterInfo::SetServerTime(start);
  abilities.RecoverTalentPoints(3);  // before the campaign has opened it
  EXPECT_EQ(abilities.idleTalentPoints, 0);
  abilities.ActiveTalentSystem();
  EXPECT_FALSE(abilities.IsNotifyTalent());
  PassDeviceTime(TimeSpan::OfHours(25.5));
  EXPECT_TRUE(abilities.IsNotifyTalent());
  abilities.RecoverTalentPoints(abilities.HoursToRecover());
  EXPECT_EQ(abilities.idleTalentPoints, 20);
  PassDeviceTime(TimeSpan::OfHours(25));
  EXPECT_EQ(abilities.HoursToRecover(), 0) << "full";

  abilities.ClaimIdleTalentPoints();
  abilities.ClaimIdleTalentPoints();
  EXPECT_EQ(abilities.talentPoints, 20);
  for (int ad = 0; ad < 11; ++ad) abilities.ViewAdsFasterRecoverTalentPoint();
  EXPECT_EQ(abilities.HoursToRecover(), 5) << "ten ads of half an hour each";
  abilities.isDataChanged = false;
  abilities.Consume(ItemType::TALENT_POINTS, 25);
  EXPECT_TRUE(abilities.isDataChanged);
  EXPECT_EQ(abilities.talentPoints, 0);
}
