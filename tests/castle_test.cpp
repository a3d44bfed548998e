#include "battle_realtime/units/castle.h"

#include "battle_fixture.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle_skills.h"
#include "core/ids/items.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/units/static_unit_data.h"
#include "engine/draw/view.h"

namespace {
class CastleInBattle : public BattleTest {
protected:
  // With all of its skills. No enemy comes near it.
  BaseCastle& BeginWithGrownCastle() {
    user.castle.level = 100;
    BaseMode& mode = Begin(110);
    GameController::Instance()->enemySpeedTimeScale = 0;
    return *mode.castle;
  }

  static void Hit(BaseCastle& castle, float damage) {
    castle.TakeDamage({{.damage = damage}, GameController::Instance()->mode->turret, castle}, true);
  }

  template <class Skill>
  static const Skill& Find() {
    for (const SkillLevels& skill : GameData::staticData.units->castle.skills)
      if (const auto* found = dynamic_cast<const Skill*>(&skill.At(1))) return *found;
    throw std::runtime_error("the castle has no such skill");
  }
};

TEST_F(CastleInBattle, FillsItsMpForGemsThatThePlayerHas) {
  BaseCastle& castle = BeginWithGrownCastle();
  user.campaign.currentStageId = 205;
  ItemUtils::Receive(ItemType::GEM, 100, "test");
  const int gems = ItemUtils::GetQuantityHave(ItemType::GEM);

  castle.AdjustMp(std::nanf(""));
  EXPECT_FALSE(castle.RechargeMP()) << "full";
  castle.AdjustMp(-50);
  EXPECT_TRUE(castle.RechargeMP());
  EXPECT_EQ(castle.MpPercent(), 1);
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::GEM), gems - 20);
}

TEST_F(CastleInBattle, SurvivesItsFirstDeadlyHitAndCanNotBeHurtForAWhile) {
  BaseCastle& castle = BeginWithGrownCastle();
  const float duration = Find<PS_Castle_Immortal>().duration;
  Hit(castle, 1e9f);
  EXPECT_EQ(castle.hp, 1);
  Play(duration - .2);
  Hit(castle, 1e9f);
  EXPECT_GT(castle.HpPercent(), .2f) << "it mends itself meanwhile";

  Play(.5);
  EXPECT_FALSE(GameController::Instance()->mode->isEndMode);
  Hit(castle, 1e9f);
  EXPECT_TRUE(GameController::Instance()->mode->isEndMode);
}

TEST_F(CastleInBattle, ItsShieldTakesHitsFirstAndReturnsAfterATimeWithoutAny) {
  BaseCastle& castle = BeginWithGrownCastle();
  const auto& skill = Find<PS_Castle_Shield>();
  EXPECT_EQ(castle.ShieldPercent(), 0);
  Play(skill.interval + .1);
  const float shield = castle.stats.maxHp * skill.shieldValue, hp = castle.hp;
  Hit(castle, shield / 4);
  EXPECT_FLOAT_EQ(castle.ShieldPercent(), .75f);
  EXPECT_EQ(castle.hp, hp);
  Hit(castle, shield);
  EXPECT_EQ(castle.ShieldPercent(), 0);
  EXPECT_NEAR(castle.hp, hp - shield / 4, .1f);

  Play(skill.interval - .6);
  EXPECT_EQ(castle.ShieldPercent(), 0);
  Play(1);
  EXPECT_EQ(castle.ShieldPercent(), 1);
}

// More would be a danger to people with epilepsy.
// The stars that they have earned stand above them.
TEST_F(CastleInBattle, KeepsTheHpWithWhichItHasWon) {
  BaseCastle& castle = BeginWithGrownCastle();
  Hit(castle, castle.hp / 2);
  const float hp = castle.hp;
  Play(1);
  EXPECT_GT(castle.hp, hp) << "it mends itself";
  GameController::Instance()->mode->EndGame(true);
  const float atEnd = castle.hp;
  Play(1);
  EXPECT_EQ(castle.hp, atEnd);
}

TEST_F(CastleInBattle, FlashesThreeTimesASecondAtMost) {
  BaseCastle& castle = BeginWithGrownCastle();
  const Image& masonry = castle.object.Part("masonry").Get<Image>();
  int flashes = 0;
  for (int frame = 0; frame < Time::rate; ++frame) {
    const bool wasRed = masonry.tint.g < 1;
    Hit(castle, 1);
    Frames(1);
    flashes += !wasRed && masonry.tint.g < 1;
  }
  EXPECT_EQ(flashes, 3);
}

TEST_F(CastleInBattle, HasNoShieldYetWhileTheOfferOfAPowerUpIsOpen) {
  DynamicValue::Instance().curGameMode = GameMode::FARM_GOLD;
  const BaseCastle& castle = BeginWithGrownCastle();
  Play(Find<PS_Castle_Shield>().interval + 2);
  EXPECT_EQ(castle.ShieldPercent(), 0);
  DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN;
}

TEST_F(CastleInBattle, TakesItsTurretAlongWhenTheWindowChangesItsShape) {
  const BaseCastle& castle = BeginWithGrownCastle();
  const float before = castle.TurretPosition().y;
  SetScreen({400, 1300});
  Frames(2);
  EXPECT_LT(castle.TurretPosition().y, before - 4);
  EXPECT_NEAR(GameController::Instance()->mode->turret->object.World().y, castle.TurretPosition().y, .001);
}

TEST_F(CastleInBattle, ItsFireHurtsAllEnemiesButNoBoss) {
  BaseCastle& castle = BeginWithGrownCastle();
  GameController::Instance()->SetActiveAllies(false);
  const auto add = [&](float immunity) -> BaseEnemy& {
    BaseEnemy& enemy = BaseEnemy::Spawn(EnemyID::STREET_1_BALANCE, castle.object, {.place = {0, 5}});
    enemy.stats.immuneEffects = immunity;
    return enemy;
  };
  const BaseEnemy &common = add(0), &boss = add(1);
  Play(float(Find<PS_Castle_LoseEnemyHP>().interval) + .1);
  EXPECT_LT(common.HpPercent(), 1);
  EXPECT_GT(common.HpPercent(), .95f);
  EXPECT_EQ(boss.HpPercent(), 1);
}

TEST_F(CastleInBattle, NeverMendsItselfAgainOnceItWasDown) {
  user.castle.level = 1;
  BaseCastle& castle = *Begin(101).castle;  // it can't be lost
  Hit(castle, 1e9f);
  Play(2);
  EXPECT_EQ(castle.hp, 0);
  castle.AdjustHpPercent(.5f);
  Play(2);
  EXPECT_EQ(castle.HpPercent(), .5f);
}
}  // namespace
