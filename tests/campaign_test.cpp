#include <set>

#include "core/game_config.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine_fixture.h"

namespace {
// A player on a stage of the real campaign.
class Campaign : public EngineTest {
protected:
  Campaign() {
    Object::Instantiate("config/game_config");
    GameData::userData = UserData();
  }
  ~Campaign() override { GameData::userData = UserData(); }

  UserCampaignData& campaign = GameData::userData.campaign;
};

// What is wrong with a stage; "" is right.
std::string FaultOf(const CampaignStageData& stage) {
  std::set<EnemyID> listed(stage.enemyIDs.begin(), stage.enemyIDs.end());
  if (stage.waves.empty() || listed.empty()) return "nobody comes";
  for (const CampaignSpawnWaveData& wave : stage.waves) {
    if (wave.groups.empty()) return "an empty wave";
    if (wave.isBoss && &wave != &stage.waves.back()) return "the boss must come last: then the battle can be won";
    int bosses = 0;
    for (const GroupSpawnData& group : wave.groups) {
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
  EXPECT_EQ(bosses.size(), 15u);
}
