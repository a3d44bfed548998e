#include <set>

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/rules/maze_rules.h"
#include "engine/base/random.h"
#include "engine/play/service_answers.h"
#include "engine/play/sight.h"
#include "player_fixture.h"
#include "startup/outside/stand_ins.h"

namespace {
class Maze : public PlayerTest {
protected:
  using enum MazeBlockType;
  using Tiles = std::vector<int>;
  UserModeMazeData& maze = user.maze;
  const ModeMazeData& settings = *GameData::staticData.maze;

  // A covered board with nothing on it but the gate, on tile 0.
  Maze() {
    Object::Instantiate("config/game_config");
    for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL, HeroID::RAIZIN})
      user.heroes.ReceiveHero(hero, Quality::RARE, 40);
    for (int index = 0; index < 30; ++index) maze.blocks[index].index = index;
    maze.blocks[0] = {0, Gate, MazeBlockState::Revealed};
  }

  MazeMonsterData& Put(int index, MazeBlockType type, float hp = 1) {
    MazeBlockData& tile = maze.blocks[index] = {index, type, MazeBlockState::Revealed};
    tile.monsters.emplace(index, type, TeamDataTB{}).heroes[0].hpRemaining = hp;
    return *tile.monsters;
  }
  float Hp(int index) { return maze.GetMonsterData(index)->GetMeanHp(); }
  float Value(MazeBlockType type, std::size_t index = 0) const { return settings.GetValue(type, index); }
  int Count(MazeBlockType type) const {
    return int(std::ranges::count(maze.blocks, type, [](const auto& tile) { return tile.second.type; }));
  }
  float AttackBonus(int index) {
    float sum = 0;
    for (const StatsModifier& modifier : MazeRules::GetModeModifiers(index)) sum += modifier.value;
    return sum;
  }
};
}  // namespace

TEST_F(Maze, NeighboursNeverWrapAroundARow) {
  const struct {
    int index;
    Tiles four, eight;
  } cases[]{{0, {5, 1}, {5, 6, 1}},
            {4, {9, 3}, {9, 8, 3}},
            {27, {22, 26, 28}, {22, 21, 23, 26, 28}},
            {29, {24, 28}, {24, 23, 28}}};
  for (const auto& [index, four, eight] : cases) {
    EXPECT_EQ(UserModeMazeData::GetAroundBlocks(index, false), four);
    EXPECT_EQ(UserModeMazeData::GetAroundBlocks(index, true), eight);
  }
}

TEST_F(Maze, AMonsterBarsItsNeighboursOnceAPathReachesItAndUntilItIsFrozen) {
  Put(6, NormalMonsters);
  EXPECT_TRUE(MazeRules::CanOpen(1) && MazeRules::CanOpen(5));
  MazeRules::OpenBlock(1);
  EXPECT_FALSE(MazeRules::CanOpen(5) || MazeRules::CanOpen(2));
  maze.Freeze(6);
  EXPECT_TRUE(MazeRules::CanOpen(5) && MazeRules::CanOpen(2));
  EXPECT_FALSE(MazeRules::CanOpen(11));
}

TEST_F(Maze, EveryFloorHoldsWhatItsRowSaysAndCanBeFinished) {
  for (int seed = 1; seed <= 3; ++seed) {
    chance.Seed(std::uint64_t(seed));
    maze.Reset();
    for (const MazeFloorData& floor : settings.floors) {
      SCOPED_TRACE(Format("seed {0}, floor {1}", seed, floor.floorIndex));
      MazeRules::PrepareBoard();
      ASSERT_TRUE(maze.HasWholeBoard());
      EXPECT_EQ(Count(Gate), floor.floorIndex < 8);
      EXPECT_EQ(Count(Boss), floor.boss);
      EXPECT_TRUE(floor.floorIndex > 0 || Count(Watcher) == 0);
      for (const MazeBlockDetail& kind : settings.blocks)
        EXPECT_TRUE(!kind.maxCountOnFloor || Count(kind.type) <= kind.maxCountOnFloor);
      for (int pass = 0; pass < 30 && !maze.IsCompleteFloor(); ++pass) {
        for (const auto& [index, tile] : maze.blocks) {
          if (MazeRules::CanOpen(index)) MazeRules::OpenBlock(index);
          if (tile.IsRevealedMonster() && maze.HasPathTo(index)) maze.CompleteBlock(index);
        }
        MazeRules::ClaimChest(false);
      }
      ASSERT_TRUE(maze.IsCompleteFloor());
      EXPECT_TRUE(MazeRules::ClaimChest(false).empty());
      maze.NextFloor();
    }
    EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT), seed * (1 + 3 + 6));
  }
}

TEST_F(Maze, MonstersActOnTheirSecondOrThirdOpenedTile) {
  Put(25, Watcher);
  Put(27, Shaman);
  Put(29, Priest, 0.5f);
  Put(19, Watcher, 0).isFreeze = true;
  for (int opened = 1; opened <= 4; ++opened) {
    MazeRules::OpenBlock(opened);
    EXPECT_FLOAT_EQ(maze.GetHeroHpPercent(1), 1 - Value(Watcher) * float(opened / 2));
    EXPECT_EQ(maze.GetMonsterData(19)->shamanBuffs, opened / 3);
    EXPECT_FLOAT_EQ(Hp(19), Value(Priest) * float(opened / 3));
  }
  EXPECT_FLOAT_EQ(AttackBonus(27), Value(Shaman));
  EXPECT_EQ(AttackBonus(19), 0);
}

TEST_F(Maze, ABeatenBomberExplodesAndFeedsTheGhouls) {
  Put(1, Bomber);
  Put(10, Boss);
  Put(12, Ghoul);
  Put(14, NormalMonsters, 0.01f);
  maze.CompleteBlock(1);
  MazeRules::ProcessDeath(1);
  EXPECT_FLOAT_EQ(Hp(10), 1 - Value(Bomber) / 2);
  EXPECT_FLOAT_EQ(Hp(12), 1 - Value(Bomber) + Value(Ghoul, 1));
  EXPECT_FLOAT_EQ(AttackBonus(12), Value(Ghoul));
  EXPECT_TRUE(maze.blocks[14].OffersRelic());
  EXPECT_EQ(maze.monsterKills, 1);
}

TEST_F(Maze, AnOfferStaysButForARelicThatHeHasGotElsewhere) {
  for (const MazeBlockType monster : {NormalMonsters, Watcher, Boss}) {
    maze.relics.reset();
    for (const int index : {1, 2}) Put(index, monster, 0);
    maze.GenerateRelics(1);
    const std::vector<RelicModelData> offer = *maze.blocks[1].relics;
    maze.GenerateRelics(1);
    EXPECT_EQ(maze.blocks[1].relics, offer);

    maze.blocks[2].relics = offer;  // two monsters may offer the same
    maze.PickRelic(1, offer.at(1));
    maze.GenerateRelics(2);
    const std::vector<RelicModelData>& left = *maze.blocks[2].relics;
    EXPECT_EQ(left.at(0), offer[0]);
    EXPECT_EQ(left.at(2), offer[2]);
    std::set<int> kinds;
    for (const RelicModelData& relic : left) {
      EXPECT_GT(relic.level, maze.relics->GetLevel(relic.id));
      EXPECT_TRUE(kinds.insert(relic.id).second);
    }
  }
}

TEST_F(Maze, AFrozenBomberDoesNotExplode) {
  Put(1, Bomber).isFreeze = true;
  Put(10, Boss);
  maze.CompleteBlock(1);
  MazeRules::ProcessDeath(1);
  EXPECT_EQ(Hp(10), 1);
}

TEST_F(Maze, WerewolvesLikeCompanyAndGladiatorsDoNot) {
  Put(1, Gladiator);
  EXPECT_FLOAT_EQ(AttackBonus(1), Value(Gladiator));
  for (const int index : {10, 12, 14}) Put(index, Werewolf);
  EXPECT_EQ(AttackBonus(1), 0);
  EXPECT_FLOAT_EQ(AttackBonus(10), 3 * Value(Werewolf));
}

TEST_F(Maze, TheBoomerangNeedsTwoToBounceAndHurtsTwiceWhereItWas) {
  Put(10, NormalMonsters);
  EXPECT_EQ(MazeRules::ThrowBoomerang(10).size(), 1u);
  Put(10, NormalMonsters);
  Put(12, NormalMonsters);
  Tiles hit;
  for (const MazeRules::BoomerangHit& each : MazeRules::ThrowBoomerang(10)) hit.push_back(each.index);
  EXPECT_EQ(hit, (Tiles{10, 12, 10, 12, 10}));
  EXPECT_NEAR(Hp(10), 1 - (1 + 2 + 2) * Value(Boomerang), 1e-5);
  EXPECT_NEAR(Hp(12), 1 - (1 + 2) * Value(Boomerang), 1e-5);
}

TEST_F(Maze, OnlyTemplesAndPotionsHelpTheDead) {
  user.heroes.ReceiveHero(HeroID::BRUN, Quality::LEGENDARY, 150);
  const int strong = int(HeroID::BRUN);
  for (const int dead : {1, strong}) maze.SetHeroHpPercent(dead, 0);
  maze.SetHeroHpPercent(2, 0.2f);
  MazeRules::HealAllies(0.3f);
  MazeRules::GiveEnergy(70);
  EXPECT_EQ(std::pair(maze.GetHeroHpPercent(1), maze.GetHeroEnergy(1)), std::pair(0.f, 50));
  EXPECT_EQ(std::pair(maze.GetHeroHpPercent(2), maze.GetHeroEnergy(2)), std::pair(0.5f, 100));
  for (const auto& [id, wasDead] : {std::pair(strong, true), {1, true}, {2, false}}) {
    const MazeRules::Revived revived = MazeRules::TempleRevive();
    EXPECT_EQ(std::pair(revived.hero->id, revived.wasDead), std::pair(id, wasDead));
  }

  maze.SetHeroHpPercent(1, 0);
  EXPECT_FALSE(MazeRules::UsePotion());
  user.items.SetQuantity(ItemType::MAZE_RESURRECTION_POTION, 12);
  EXPECT_TRUE(MazeRules::UsePotion());
  EXPECT_EQ(MazeRules::CountPotions(), 11) << "what was paid for is not cut";
  EXPECT_FALSE(MazeRules::CanStorePotion());
  EXPECT_EQ(std::pair(maze.GetHeroHpPercent(1), maze.GetHeroEnergy(1)), std::pair(1.f, 100));
}

TEST_F(Maze, NobodyBuysAnEleventhPotion) {
  for (const auto& [stored, isRoom] : {std::pair(9, true), {10, false}}) {
    user.items.SetQuantity(ItemType::MAZE_RESURRECTION_POTION, stored);
    EXPECT_EQ(MazeRules::CanStorePotion(), isRoom) << stored;
  }
}

TEST_F(Maze, AKillIsWorthItsShareOfAllFloors) {
  ModeMazeData three;
  three.floors = {{.powerNormalMonsters = 1},
                  {.powerNormalMonsters = 2},
                  {.type = MazeFloorType::Rewarded},
                  {.powerNormalMonsters = 3}};
  EXPECT_FLOAT_EQ(three.GetRateRewards(NormalMonsters, 1), 2 / 48.f);
  EXPECT_FLOAT_EQ(three.GetRateRewards(Shaman, 1), 4 / 48.f);
  EXPECT_FLOAT_EQ(three.GetRateRewards(Boss, 1), 8 / 48.f);
  EXPECT_EQ(three.GetRateRewards(Boss, 2), 1);
}

TEST_F(Maze, ABagPaysOnce) {
  maze.blocks[1] = {1, BagRewards, MazeBlockState::Revealed};
  const std::vector<RewardData> found = MazeRules::ClaimBag(1, true);
  ASSERT_EQ(found.size(), 1u);
  EXPECT_TRUE((std::set{150000, 300, 210}).contains(found[0].quantity));
  EXPECT_TRUE(MazeRules::ClaimBag(1, true).empty());
}

TEST_F(Maze, ADamagedBoardIsMadeAnewAndAWholeOneStays) {
  MazeRules::PrepareBoard();
  EXPECT_EQ(Count(None), 29);
  maze.blocks[7].index = 99;
  ExpectError("[CreateMaze] ");
  MazeRules::PrepareBoard();
  EXPECT_TRUE(maze.HasWholeBoard());
  maze.floorIndex = 99;
  MazeRules::PrepareBoard();
  EXPECT_TRUE(maze.floorIndex == 0 && maze.HasWholeBoard());
}

TEST_F(Maze, TheRunEndsAfterTwoDaysAndThePassWithTheMonth) {
  GoTo(DateTime(2024, 5, 30));  // 1,124 days after the first run began
  maze.floorIndex = 4;
  maze.PurchaseBattlePass(false);
  user.items.SetQuantity(ItemType::MAZE_BATTLE_PASS_POINT, 5);
  EXPECT_FALSE(maze.GetAllBattlePassClaimableRewards(true).empty());
  GoTo(DateTime(2024, 5, 31));
  EXPECT_EQ(maze.floorIndex, 4);
  EXPECT_TRUE(maze.GetAllBattlePassClaimableRewards(false).empty());
  GoTo(DateTime(2024, 6, 1));
  EXPECT_EQ(maze.floorIndex, 0);
  EXPECT_TRUE(!maze.IsActiveBattlePass() && maze.claimedFree.empty() && maze.claimedPaid.empty());
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT), 0);
}

TEST_F(Maze, AVideoForAChestPaysAlsoWhenTheRunEndsMeanwhile) {
  GoTo(DateTime(2024, 5, 31));
  UseStandIns(folder / "outside", "ada");
  Object::Instantiate("config/outside_services").Keep();
  Object::Instantiate("ui/ui_manager").Keep();
  maze.Reset();
  maze.floorIndex = 8;
  OpenUI("ui_maze");
  Play(1);
  FindWidget("chestFloor").object->Get<Button>().clicked();
  SetServiceAnswer("ads.rewarded", "late 5");
  FindWidget("btClaimMultiply").object->Get<Button>().clicked();
  Play(1);
  GoTo(DateTime(2024, 6, 1));
  Play(2);
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT), 0);
  Play(4);
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT), 6);
  EXPECT_EQ(std::pair(maze.floorIndex, maze.isRewarded), std::pair(0, false));
  ForgetServiceAnswers();
  EndStandIns();
}
