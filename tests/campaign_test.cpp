#include <set>

#include "core/game_config.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/profile/vip_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "engine_fixture.h"

namespace {
// A player on a stage of the real campaign.
class Campaign : public EngineTest {
protected:
  Campaign() {
    Object::Instantiate("config/game_config");
    User().Forget();
  }
  ~Campaign() override { User().Forget(); }

  UserCampaignData& campaign = User().campaign;
};

// What is wrong with a stage; "" is right.
std::string FaultOf(const CampaignStageData& stage) {
  std::set<EnemyID> listed(stage.enemyIDs.begin(), stage.enemyIDs.end());
  if (stage.waves.empty() || listed.empty()) return "nobody comes";
  for (const CampaignSpawnWaveData& wave : stage.waves) {
    if (wave.GetAllGroups().empty()) return "an empty wave";
    if (wave.isBoss && &wave != &stage.waves.back()) return "the boss must come last: then the battle can be won";
    int bosses = 0;
    for (const GroupSpawnData& group : wave.GetAllGroups()) {
      const bool isBoss = group.type == EnemyType::BOSS;
      bosses += isBoss ? group.totalMonsters : 0;
      const EnemyData* enemy = GameData::staticData.units->GetEnemyData(group.id);
      if (!enemy) return "an unknown enemy";
      if (isBoss != (enemy->category == EnemyCategory::BIG_BOSS)) return "a boss that is not counted";
      if (!isBoss && !listed.contains(group.id)) return "an enemy that is not listed";
      if (group.totalMonsters < 1 || group.level < 1 || group.intervalSpawn <= 0) return "a group without sense";
      if (group.type == EnemyType::ELITE && group.totalMonsters != 1) return "elites come alone";
    }
    if (bosses != wave.quantityBoss) return "bosses counted wrong";
  }
  return stage.gold < stage.GetTotalEnemy() ? "an enemy without a coin" : "";
}
}  // namespace

TEST_F(Campaign, EveryStageCanBePlayedAndWon) {
  const int stagesOfMaps[] = {20, 20, 40, 40, 40, 40, 40, 40};
  std::set<EnemyID> bosses;
  for (int mapIndex = 0; mapIndex < 8; ++mapIndex) {
    const std::vector<CampaignStageData>& stages = GameData::staticData.campaign->GetStages(mapIndex);
    ASSERT_EQ(int(stages.size()), stagesOfMaps[mapIndex]);
    EXPECT_TRUE(stages.back().isStageBoss);
    for (const CampaignStageData& stage : stages) {
      EXPECT_EQ(FaultOf(stage), "") << "stage " << stage.id;
      for (const GroupSpawnData& group : stage.waves.back().groups)
        if (group.type == EnemyType::BOSS) bosses.insert(group.id);
    }
  }
  for (const EnemyData& enemy : GameData::staticData.units->enemies)
    if (enemy.id >= EnemyID::BOSS_M1_BASEBALL && enemy.id < EnemyID::WORLD_BOSS_ROBOT)
      EXPECT_TRUE(bosses.contains(enemy.id)) << NameOf(enemy.id) << " has no stage";
}

TEST_F(Campaign, AMapWithoutEnemiesSaysWhatItLacks) {
  const std::pair<StageRecipe, std::string> cases[]{
      {{.enemies = {{EnemyID::STREET_1_BALANCE, 1}}}, "map 3: stages.plans is empty"},
      {{.enemies = {{EnemyID::STREET_1_BALANCE, 2}}, .plans = {"march"}},
       "map 3: stages.enemies has nobody for stage 1"},
      {{.enemies = {{EnemyID::NONE, 1}}, .plans = {"march"}}, "map 3: stages.enemies: there is no enemy NONE"}};
  for (const auto& [recipe, error] : cases) EXPECT_EQ(ErrorOf([&] { recipe.MakeStages(2, 20, StagePlans()); }), error);
}

TEST_F(Campaign, IsWalkedStageByStageAndMapByMap) {
  const auto win = [&](int stars) {
    campaign.SetStars(campaign.currentStageId, stars, false);
    campaign.WinStage(false);
  };
  for (int stage = 101; stage < 120; ++stage) win(stage == 105 ? 1 : 3);
  EXPECT_EQ(campaign.currentStageId, 120);
  campaign.NextMap();  // tapped too early
  EXPECT_EQ(campaign.currentStageId, 120);
  EXPECT_EQ(campaign.GetStageStars(120, false), 0);

  win(2);  // the last one stays until the player goes on
  EXPECT_EQ(campaign.currentStageId, 120);
  EXPECT_TRUE(CampaignUtils::IsCompletedMap(0, false));
  EXPECT_EQ(CampaignUtils::GetLastCompletedMap(), 1);
  campaign.NextMap();
  campaign.NextMap();  // a second tap skips nothing
  EXPECT_EQ(campaign.currentStageId, 201);
  EXPECT_EQ(campaign.GetMapStars(0, false), 18 * 3 + 1 + 2);

  campaign.SetStars(105, 3, false);  // played again
  campaign.SetStars(104, 1, false);  // worse than before
  EXPECT_EQ(campaign.GetMapStars(0, false), 19 * 3 + 2);
  EXPECT_EQ(campaign.GetNumberReadyChest(0, false), 2);
  EXPECT_TRUE(campaign.ClaimChest(0, 1, false));
  EXPECT_FALSE(campaign.ClaimChest(0, 1, false)) << "paid twice";
  EXPECT_FALSE(campaign.ClaimChest(0, 2, false)) << "not all stars are there";
  EXPECT_EQ(campaign.GetNumberReadyChest(0, false), 1);
}

TEST_F(Campaign, StaysWonAtItsEnd) {
  campaign.currentStageId = 840;
  campaign.WinStage(false);
  campaign.NextMap();
  EXPECT_EQ(campaign.currentStageId, 840);
  EXPECT_TRUE(CampaignUtils::IsCompletedAllMaps(false));
}

TEST_F(Campaign, HardModeFollowsBehind) {
  campaign.currentStageId = 402;
  campaign.currentStageIdHard = 401;
  campaign.WinStage(true);
  campaign.WinStage(true);
  EXPECT_EQ(campaign.currentStageIdHard, 402);
  EXPECT_TRUE(campaign.isPassedCurrentStageHard);
  campaign.WinStage(false);
  EXPECT_EQ(campaign.currentStageIdHard, 403) << "it has caught up, and goes on with the next victory";
  EXPECT_FALSE(campaign.isPassedCurrentStageHard);

  campaign.currentStageId = campaign.currentStageIdHard = 440;
  campaign.WinStage(false);
  campaign.WinStage(true);
  EXPECT_EQ(campaign.currentStageIdHard, 440);
  campaign.NextMap();
  EXPECT_EQ(campaign.currentStageIdHard, 501);
  EXPECT_EQ(campaign.GetStageStars(440, true), 3);
}

TEST_F(Campaign, ReadsOldSaves) {
  campaign = FromText<UserCampaignData>(
      R"({"currentStageId": 125, "completedStars": {"z105": 2, "106": 1, "z107": 3}, "currentStageIdHard": 301})",
      "old save", Reading::SAVE);
  campaign.ValidateData();
  EXPECT_EQ(campaign.currentStageId, 120) << "the map has fewer stages now";
  EXPECT_TRUE(campaign.isPassedCurrentStage);
  EXPECT_EQ(campaign.currentStageIdHard, 120);
  EXPECT_EQ(campaign.GetStageStars(105, false), 2);
  EXPECT_EQ(campaign.GetStageStars(106, false), 1);
  EXPECT_EQ(campaign.GetStageStars(107, false), 3);
  EXPECT_TRUE(campaign.canReceiveAfkRewards);
}

TEST_F(Campaign, StageNamesAreReadBack) {
  for (const auto& [name, id] : std::map<std::string, int>{{"1-10", 110}, {"3-7", 307}, {"12-5", 1205}}) {
    EXPECT_EQ(CampaignUtils::GetStageNameId(id), name);
    EXPECT_EQ(CampaignUtils::GetStageId(name), id);
  }
  EXPECT_EQ(CampaignUtils::GetStageId("a-3"), -1);
  EXPECT_EQ(CampaignUtils::GetStageId(""), -1);
}

// ---- idle rewards
TEST_F(Campaign, IdleTimeIsPaidForTwelveHoursAtMost) {
  const DateTime start(2024, 5, 15);
  SetDeviceClock(start);
  campaign.ResetAfkTime();
  SetDeviceClock(start + TimeSpan::OfHours(7));
  EXPECT_EQ(campaign.GetAfkTimeInSeconds(), 7 * 3600);
  User().profile.PurchasePremiumMember(30);  // twice as fast
  EXPECT_EQ(campaign.GetAfkTimeInSeconds(), 12 * 3600);
  SetDeviceClock(start - TimeSpan::OfHours(1));
  EXPECT_EQ(campaign.GetAfkTimeInSeconds(), 0);
  UseRealDeviceClock();
}

TEST_F(Campaign, IdleTimeRunsTwiceAsFastFromAVipLevelOn) {
  SetDeviceClock(DateTime(2024, 5, 15));
  bool isFast = false;
  for (const VipData& level : *GameData::staticData.vip) {
    isFast |= level.unlockX2IdleSpeed;
    User().profile.vipPoints = level.point;
    campaign.ResetAfkTime();
    PassDeviceTime(TimeSpan::OfHours(5));
    EXPECT_EQ(campaign.GetAfkTimeInSeconds(), (isFast ? 10 : 5) * 3600) << level.id;
  }
  EXPECT_TRUE(isFast);
  UseRealDeviceClock();
}

TEST_F(Campaign, WhatHasGatheredDuringAMembershipStaysWhenItEnds) {
  const DateTime start(2024, 5, 15);
  SetDeviceClock(start);
  campaign.ResetAfkTime();
  User().profile.timeExpiredPremium = start + TimeSpan::OfHours(3);
  for (const auto& [hours, inChest] : {std::pair{2, 4}, {3, 6}, {5, 8}, {24, 12}}) {
    SetDeviceClock(start + TimeSpan::OfHours(hours));
    EXPECT_EQ(campaign.GetAfkTimeInSeconds(), inChest * 3600);
  }
  UseRealDeviceClock();
}

TEST_F(Campaign, TheIdleChestShowsNothingOfWhichItHoldsNone) {
  campaign.lastTimeGetAfkRewards = MasterInfo::GetCurrentDateTime() - TimeSpan::OfMinutes(1.5);
  ASSERT_EQ(CampaignUtils::CurrentStageData()->GetIdleTokens(1), 0);
  EXPECT_EQ(campaign.LookAtIdleRewards().size(), 2u);  // exp and gold
}

TEST_F(Campaign, AnOpenIdleChestFillsOnAndKeepsWhatItHasShown) {
  SetDeviceClock(DateTime(2024, 5, 15));
  campaign.currentStageId = 840;
  campaign.ResetAfkTime();
  PassDeviceTime(TimeSpan::OfHours(6));
  const std::vector<RewardData> shown = campaign.LookAtIdleRewards();
  ASSERT_GT(shown.size(), 3u) << "something was found";
  EXPECT_EQ(ToText(campaign.LookAtIdleRewards()), ToText(shown)) << "another look is no other draw";

  PassDeviceTime(TimeSpan::OfHours(6));
  const std::vector<RewardData> paid = campaign.ClaimIdleRewards(1);
  EXPECT_EQ(paid.at(1).quantity, CampaignUtils::CurrentStageData()->GetIdleGold(12 * 60));
  for (const RewardData& found : shown)
    EXPECT_EQ(std::ranges::count_if(paid,
                                    [&](const RewardData& one) {
                                      return one.type == found.type && one.GetTitle() == found.GetTitle() &&
                                             one.quantity >= found.quantity;
                                    }),
              1)
        << found.GetTitle();
  EXPECT_TRUE(campaign.LookAtIdleRewards().empty());
  UseRealDeviceClock();
}

TEST_F(Campaign, AFullIdleChestPaysForWhatWasReachedSinceTheLastLook) {
  campaign.FillAfkTime();
  campaign.LookAtIdleRewards();
  campaign.currentStageId = 840;
  const VipData& vip = *GameData::staticData.vip->GetData(10);
  User().profile.vipPoints = vip.point;
  EXPECT_EQ(campaign.ClaimIdleRewards(1).at(1).quantity,
            std::lround((1 + double(vip.afkGoldBonus)) * CampaignUtils::CurrentStageData()->GetIdleGold(12 * 60)));
}

TEST_F(Campaign, AVideoMultipliesIdleGoldAndBadgesAndNothingElse) {
  campaign.currentStageId = 840;
  campaign.FillAfkTime();
  const std::vector<RewardData> shown = campaign.LookAtIdleRewards(), paid = campaign.ClaimIdleRewards(2);
  for (const ItemType type : {ItemType::EXP, ItemType::GOLD, ItemType::TOKEN_LEVEL_UP}) {
    const auto amount = [&](const std::vector<RewardData>& all) {
      return std::ranges::find(all, type, &RewardData::type)->quantity;
    };
    EXPECT_EQ(amount(paid), amount(shown) * (type == ItemType::EXP ? 1 : 2)) << NameOf(type);
  }
}

TEST_F(Campaign, IdleRewardsAreWhatTheStageEarns) {
  const CampaignStageData& stage = *GameData::staticData.campaign->GetStageData(101);
  EXPECT_TRUE(stage.GetIdleRewards(0, {}).empty());
  const std::vector<RewardData> day = stage.GetIdleRewards(24 * 60, stage.DrawIdleFinds(0, 24 * 60));
  ASSERT_EQ(day.size(), 3u) << "the first map has no finds";
  EXPECT_EQ(day[1].quantity, 720 * stage.goldPerMinute);
  User().profile.vipPoints = GameData::staticData.vip->GetData(10)->point;
  EXPECT_EQ(stage.GetIdleRewards(24 * 60, {})[1].quantity,
            std::lround(double(day[1].quantity) * (1 + double(GameData::staticData.vip->GetData(10)->afkGoldBonus))));

  const CampaignStageData& late = *GameData::staticData.campaign->GetStageData(840);
  std::set<ItemType> found;
  for (int times = 0; times < 20; ++times)
    for (const RewardData& reward : late.DrawIdleFinds(0, 720)) found.insert(reward.type);
  EXPECT_TRUE(found.contains(ItemType::GEMSTONE) && found.contains(ItemType::SIGNATURE_ITEM_MATERIAL_LV_1));
}

TEST_F(Campaign, HoursOfIncomeHaveALeastWorth) {
  EXPECT_EQ(CampaignUtils::GetIdleGold(2), 6000);
  campaign.currentStageId = 840;
  EXPECT_EQ(CampaignUtils::GetIdleGold(2), 120 * GameData::staticData.campaign->GetStageData(840)->goldPerMinute);
}
