// The dungeon's rules, and its fights as the real mode plays them.
#include "challenge/dungeon/dungeon_rules.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mode_maze_data.h"
#include "duel_fixture.h"

namespace {
class Dungeon : public DuelTest {
protected:
  static constexpr HeroID kTeam[] = {HeroID::MAREK, HeroID::JAKE, HeroID::DALTON,
                                     HeroID::PAVEL, HeroID::LILY, HeroID::MINA};

  Dungeon() {
    for (const HeroID hero : kTeam) user.heroes.ReceiveHero(hero, Quality::ELITE, 80);
  }

  BaseModeTB& BeginStage() {
    TeamDataTB ours;
    for (const HeroID id : kTeam) {
      BattleHeroData hero = user.heroes.Find(id)->GetBattleHeroData();
      hero.hpRemaining = DungeonRules::HpOf(id);
      if (hero.hpRemaining > 0) ours.slots.push_back({.slotIndex = int(ours.slots.size()), .heroData = hero});
    }
    return Begin(ours, DungeonRules::LivingEnemies(), GameMode::DUNGEON);
  }

  UserChallengeData& run = user.challenges;
  const DungeonData& table = *GameData::staticData.dungeon;
};
}  // namespace

TEST_F(Dungeon, EnemiesGrowByStepsAndLeapAtEachFloor) {
  const std::pair<int, float> scales[] = {{-1, .3f},  {2, .3f},  {3, .325f}, {14, .4f}, {15, .55f},
                                          {29, .65f}, {30, .8f}, {42, .9f},  {43, 1.6f}};
  for (const auto& [stage, scale] : scales) EXPECT_NEAR(DungeonData::GetPowerScale(stage), scale, 1e-5) << stage;
}

TEST_F(Dungeon, ItsTableCanBePlayed) {
  ASSERT_EQ(table.stages.size(), 45u);
  for (int index = 0; const DungeonStageData& stage : table.stages) {
    EXPECT_EQ(stage.stageIndex, index);
    EXPECT_FALSE(stage.isRewardStage && (index == 0 || index == 43 || stage.poolRewards.size() < 3)) << index;
    ++index;
  }
}

TEST_F(Dungeon, TheLastCardsHoldTwoHalvesAndOneWholeRewardThatComesOnceInFive) {
  const DungeonStageData last{.stageIndex = 44,
                              .isRewardStage = true,
                              .poolRewards = {{ItemType::GEM, 7}, RewardData(RewardGearChestDetail{})}};
  int whole = 0;
  for (int draw = 0; draw < 2000; ++draw) {
    const std::vector<RewardData> cards = last.GetCardRewards();
    ASSERT_EQ(int(cards.at(0).quantity), 3);
    ASSERT_EQ(int(cards.at(1).quantity), 3);
    ASSERT_EQ(int(cards.at(2).quantity), cards.at(2).type == ItemType::GEM ? 7 : 1);
    whole += last.DrawCardReward() == 2;
  }
  EXPECT_NEAR(whole, 400, 60);
}

TEST_F(Dungeon, ThreeStonesHealAllInjuredByHalfOrReviveOne) {
  const float before[] = {.2f, .7f, 0, 0}, after[] = {.7f, 1, 1, 0};
  for (int i = 0; i < 4; ++i) run.SetDungeonHeroHp(int(kTeam[i]), before[i]);
  run.SetDungeonHeroEnergy(int(kTeam[2]), 90);
  ItemUtils::Receive(ItemType::DUNGEON_STONE, 8, "");
  EXPECT_FALSE(DungeonRules::Revive(kTeam[0])) << "he lives";
  EXPECT_TRUE(DungeonRules::Heal());
  EXPECT_TRUE(DungeonRules::Revive(kTeam[2]));
  EXPECT_FALSE(DungeonRules::Revive(kTeam[2]));
  EXPECT_FALSE(DungeonRules::Revive(kTeam[3]));
  EXPECT_FALSE(DungeonRules::Heal());
  for (int i = 0; i < 4; ++i) EXPECT_FLOAT_EQ(DungeonRules::HpOf(kTeam[i]), after[i]) << i;
  EXPECT_EQ(run.GetDungeonHeroEnergy(int(kTeam[2])), 50);
  EXPECT_EQ(DungeonRules::Stones(), 2);
}

TEST_F(Dungeon, ALostFightLeavesItsWoundsOnBothSidesAndUsesUpTheBlessings) {
  const float speed = BeginStage().unitTeamA[0]->stats.speedTB;
  run.PurchaseBlessing(StatsModifierType::SPEED_TB, 3);
  run.SetDungeonHeroEnergy(int(kTeam[0]), 20);
  BaseModeTB& mode = BeginStage();
  EXPECT_FLOAT_EQ(mode.unitTeamA[0]->stats.speedTB, speed + 45);
  EXPECT_EQ(mode.unitTeamA[0]->energy, 20);

  mode.unitTeamA[1]->hp /= 2;
  mode.unitTeamB[0]->hp = 0;
  mode.unitTeamB[1]->hp /= 4;
  mode.EndGame(false);
  Crash();
  EXPECT_EQ(run.dungeonStageIndex, 0);
  EXPECT_EQ(run.GetPurchasedBlessing(StatsModifierType::SPEED_TB), 0);
  EXPECT_NEAR(DungeonRules::HpOf(kTeam[1]), .5f, .01f);
  BaseModeTB& again = BeginStage();
  ASSERT_EQ(again.unitTeamB.size(), 5u);
  EXPECT_NEAR(again.unitTeamB[0]->HpPercent(), .25f, .05f);  // without the fallen one his faction's bonus has gone
}

TEST_F(Dungeon, EnemiesHaveNothingOfTheEnergyOfTheirNamesakes) {
  run.SetDungeonHeroEnergy(int(kTeam[0]), 100);
  user.maze.SetHeroEnergy(int(kTeam[0]), 100);
  for (const GameMode played : {GameMode::DUNGEON, GameMode::MAZE}) {
    const BaseModeTB& mode = Begin(Team({kTeam[0]}), Team({kTeam[0]}), played);
    EXPECT_EQ(std::pair(mode.unitTeamA[0]->energy, mode.unitTeamB[0]->energy), std::pair(100, 50));
  }
}

TEST_F(Dungeon, AFightThatOutlastsItsRunPaysButLeavesTheNewRunAlone) {
  run.dungeonStageIndex = 7;
  BaseModeTB& mode = BeginStage();
  run.ResetDungeon();
  mode.unitTeamA[0]->hp = 0;
  mode.EndGame(true);
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::DUNGEON_TOKEN), table.stages[7].tokens);
  EXPECT_EQ(run.dungeonStageIndex, 0);
  EXPECT_EQ(DungeonRules::HpOf(kTeam[0]), 1);
}

// He revives whom he can, and heals when somebody is below half. The last fight asks for more than that.
TEST_F(Dungeon, ACarefulPlayerReachesTheLastFightOnTheStonesThatItPays) {
  for (int fights = 0; fights < 60 && run.dungeonStageIndex < 43;) {
    run.GoToNextDungeonFloor();
    const DungeonStageData& stage = table.stages.at(std::size_t(run.dungeonStageIndex));
    if (stage.isRewardStage) {
      DungeonRules::TakeCard(stage.stageIndex, stage.GetCardRewards().front());
      continue;
    }
    for (const HeroID hero : DungeonRules::DeadHeroes()) DungeonRules::Revive(hero);
    if (std::ranges::any_of(kTeam, [](HeroID hero) { return DungeonRules::HpOf(hero) < .5f; })) DungeonRules::Heal();
    Fight(BeginStage());
    ++fights;
  }
  EXPECT_EQ(run.dungeonStageIndex, 43);
}

TEST_F(Dungeon, AFightMayBeBegunAnewAsItWasWhileItsRunLasts) {
  BaseModeTB& mode = BeginStage();
  mode.unitTeamA[0]->hp /= 2;
  ASSERT_TRUE(mode.MayReplay());
  mode.Replay();
  Frames(3);
  EXPECT_EQ(GameControllerTB::Instance()->mode->unitTeamA[0]->HpPercent(), 1);
}
