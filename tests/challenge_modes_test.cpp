#include "battle_fixture.h"
#include "battle_realtime/hud/power_up.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"

namespace {
// The battles in real time beside the campaign's.
class ChallengeModes : public BattleTest {
protected:
  ChallengeModes() { user.campaign.currentStageId = 206; }
  ~ChallengeModes() override { DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN; }

  BaseMode& BeginMode(GameMode mode) {
    DynamicValue::Instance().curGameMode = mode;
    BaseMode& begun = Begin(206);
    if (!begun.OffersPowerUp()) return begun;
    Play(2);
    FindShown<LPowerUp>()->Close();
    return begun;
  }

  static std::vector<Ref<BaseUnit>> Enemies() { return GameController::Instance()->GetEnemies(); }
  static void Fell(BaseUnit& enemy) {
    if (!enemy.IsDead()) enemy.TakeDirectDamage(*GameController::Instance()->mode->castle, {.damage = 1e9f});
  }
  static void FellAll() {
    for (const Ref<BaseUnit>& enemy : Enemies()) Fell(*enemy);
  }
  static int Paid(const BaseMode& mode, ItemType type) {
    int quantity = 0;
    for (const RewardData& reward : mode.rewards) quantity += reward.type == type ? reward.quantity : 0;
    return quantity;
  }
};

TEST_F(ChallengeModes, GoldFarmingPaysAWholeRunInFullHoweverFewFell) {
  BaseMode& mode = BeginMode(GameMode::FARM_GOLD);
  mode.castle->isImmortal = true;
  Play(4);
  FellAll();
  const int fallen = mode.monsterKilled;
  EXPECT_GT(fallen, 0);
  for (int second = 4; second <= 300; second += 3) {
    Play(3);
    for (const Ref<BaseUnit>& enemy : Enemies()) enemy->Deactive();  // a crowd of hundreds would take long
  }
  ASSERT_TRUE(mode.isEndMode);
  EXPECT_EQ(mode.playedTime, 300);
  EXPECT_EQ(Paid(mode, ItemType::GOLD), CampaignUtils::GetIdleGold(12));
  EXPECT_EQ(Paid(mode, ItemType::EXP), CampaignUtils::GetIdleExp(2));
}

TEST_F(ChallengeModes, GoldFarmingPaysNothingWhenNobodyFell) {
  BaseMode& mode = BeginMode(GameMode::FARM_GOLD);
  Play(2);
  mode.EndGame(false);
  EXPECT_TRUE(mode.rewards.empty());
}

TEST_F(ChallengeModes, ABossHuntIsWonWithItsLastEnemyAndPaysByDifficulty) {
  for (const auto& [isHard, gems] : {std::pair(false, 75), {true, 150}}) {
    DynamicValue::Instance().isBossHard = isHard;
    BaseMode& mode = BeginMode(GameMode::BOSS);
    for (int step = 0; step < 40 && !mode.isEndMode; ++step) {
      Play(.5);
      FellAll();
    }
    EXPECT_TRUE(mode.isEndMode);
    EXPECT_EQ(Paid(mode, ItemType::GEM), gems);
    EXPECT_EQ(Paid(mode, ItemType::BATTLE_PASS_EXP), isHard);
  }
}

TEST_F(ChallengeModes, ALostBossHuntPaysForTheHealthThatWasTaken) {
  BaseMode& early = BeginMode(GameMode::BOSS);
  Play(3);
  early.EndGame(false);
  EXPECT_TRUE(early.rewards.empty());  // its boss never came

  BaseMode& late = BeginMode(GameMode::BOSS);
  Play(7);
  for (const Ref<BaseUnit>& enemy : Enemies())
    if (enemy->object.Get<BaseEnemy>().type == EnemyType::BOSS) enemy->hp = enemy->stats.maxHp / 2;
  late.EndGame(false);
  EXPECT_EQ(Paid(late, ItemType::GEM), 22);  // 75 x 0.6 x 0.5, to the even number
}
}  // namespace
