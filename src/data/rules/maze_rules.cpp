#include "data/rules/maze_rules.h"

#include <algorithm>
#include <set>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "data/records/item_utils.h"
#include "data/records/team_carry.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

namespace {
float MazeValue(MazeBlockType type, std::size_t index = 0) { return GameData::staticData.maze->GetValue(type, index); }

void UseMonsterAbility(const MazeMonsterData& monster, const std::vector<int>& revealed, std::vector<MazeNews>& news) {
  UserModeMazeData& maze = User().maze;
  if (monster.type == MazeBlockType::Watcher) {
    for (const UserHero* hero : User().heroes.GetOwned())
      maze.SetHeroHpPercent(hero->id, maze.GetHeroHpPercent(hero->id) - MazeValue(MazeBlockType::Watcher));
    return news.push_back({monster.index, MazeBlockFx::FxShot});
  }
  for (const int index : revealed) {
    if (monster.type == MazeBlockType::Priest) {
      maze.HealBlock(index, MazeValue(MazeBlockType::Priest));
      news.push_back({index, MazeBlockFx::FxHeal});
    } else if (MazeMonsterData* team = maze.GetMonsterData(index)) {
      ++team->shamanBuffs;
      news.push_back({index, MazeBlockFx::FxBuffDamage});
    }
  }
}

std::vector<RewardData> DrawMazeReward(const std::vector<RewardData>& pool, bool isX3) {
  if (pool.empty()) return {};
  RewardData reward = pool[std::size_t(chance.Index(int(pool.size())))];
  if (isX3) reward.quantity *= 3;
  return {reward};
}

std::vector<RewardData> PayMazeBag(bool isX3) {
  return ItemUtils::Receive(DrawMazeReward(MazeFloorData::GetBagPoolRewards(), isX3), "maze_bag");
}

std::vector<RewardData> PayMazeChest(const MazeFloorData& floor, bool isX3) {
  std::vector<RewardData> found = DrawMazeReward(floor.GetChestPoolRewards(), isX3);
  if (!found.empty()) found.emplace_back(ItemType::MAZE_BATTLE_PASS_POINT, floor.GetChestPassPoints());
  return ItemUtils::Receive(found, "maze_chest_floor");
}
}  // namespace

void MazeRules::PrepareBoard() {
  UserModeMazeData& maze = User().maze;
  if (!maze.GetFloorData()) maze.Reset();
  if (!maze.HasWholeBoard()) {
    if (!maze.blocks.empty()) DebugCustom::LogError("[CreateMaze] the stored floor is damaged");
    maze.blocks.clear();
    maze.GenerateNewMaze();
  }
  for (const auto& [index, tile] : maze.blocks)
    if (tile.IsMonsterKilled() && tile.state != MazeBlockState::Completed) maze.CompleteBlock(index);
  std::erase_if(maze.items, [](MazeBlockType type) { return !MazeBlockData{.type = type}.IsItem(); });
}

void MazeRules::MakeMonsterTeams() {
  for (const int index : User().maze.GetRevealedMonsters()) User().maze.GenerateMonsterData(index);
}

// ---- monsters
bool MazeRules::CanOpen(int index) {
  const UserModeMazeData& maze = User().maze;
  return std::ranges::count(maze.GetReadyBlocks(), index) &&
         !std::ranges::count(maze.GetForbiddenBlockAroundMonster(true), index);
}

std::vector<MazeNews> MazeRules::OpenBlock(int index) {
  UserModeMazeData& maze = User().maze;
  if (maze.blocks.at(index).IsMonster()) maze.GenerateMonsterData(index);
  std::vector<MazeNews> news{{index, MazeBlockFx::FxOpen}};
  const std::vector<int> revealed = maze.GetRevealedMonsters();
  for (const int other : revealed) {
    MazeMonsterData* monster = maze.GetMonsterData(other);
    if (!monster || monster->isFreeze) continue;
    const int period = MazeBlockDetail::GetAbilityPeriod(monster->type);
    if (++monster->blockOpened < period || period == 0) continue;
    monster->blockOpened = 0;
    UseMonsterAbility(*monster, revealed, news);
  }
  maze.OpenBlock(index);
  return news;
}

std::vector<MazeNews> MazeRules::ProcessDeath(int index) {
  UserModeMazeData& maze = User().maze;
  std::vector<MazeNews> news{{index, MazeBlockFx::FxDie}};
  const MazeBlockData* dead = maze.GetBlockData(index);
  if (dead && dead->type == MazeBlockType::Bomber && dead->HasUnfrozenTeam()) {
    for (const int other : maze.GetRevealedMonsters()) {
      maze.DamageToBlock(other, MazeValue(MazeBlockType::Bomber));
      news.push_back({other, MazeBlockFx::FxExplode});
    }
  }
  for (const int other : maze.GetRevealedMonsters()) {
    MazeBlockData& tile = maze.blocks.at(other);
    if (tile.type != MazeBlockType::Ghoul || !tile.HasUnfrozenTeam()) continue;
    ++tile.monsters->ghoulBuffs;
    maze.HealBlock(other, MazeValue(MazeBlockType::Ghoul, 1));
    news.insert(news.end(), {{other, MazeBlockFx::FxHeal}, {other, MazeBlockFx::FxBuffDamage}});
  }
  return news;
}

StatsModifiers MazeRules::GetModeModifiers(int index) {
  const MazeBlockData* tile = User().maze.GetBlockData(index);
  if (!tile || !tile->HasUnfrozenTeam()) return {};
  StatsModifiers modifiers;
  const auto add = [&](MazeBlockType kind, int times) {
    if (times <= 0) return;
    modifiers.push_back({StatsModifierType::ATTACK_PERCENT_TB, MazeValue(kind) * float(times)});
    DebugCustom::Log(kind == MazeBlockType::Gladiator ? "GladiatorBuffs-ACTIVE"
                                                      : Format("{0}Buffs={1}", NameOf(kind), times));
  };
  const int others = int(User().maze.GetRevealedMonsters().size()) - 1;
  if (tile->type == MazeBlockType::Ghoul) add(tile->type, tile->monsters->ghoulBuffs);
  if (tile->type == MazeBlockType::Werewolf) add(tile->type, others);
  if (tile->type == MazeBlockType::Gladiator && others == 0) add(tile->type, 1);
  add(MazeBlockType::Shaman, tile->monsters->shamanBuffs);
  return modifiers;
}

// ---- items
void MazeRules::ThrowBomb(int target) { User().maze.DamageToBlock(target, MazeValue(MazeBlockType::Bomb)); }

std::vector<MazeRules::BoomerangHit> MazeRules::ThrowBoomerang(int target) {
  UserModeMazeData& maze = User().maze;
  const int maxBounces = int(MazeValue(MazeBlockType::Boomerang, 1));
  std::vector<BoomerangHit> hits;
  std::set<int> damaged;
  for (;;) {
    const float damage = MazeValue(MazeBlockType::Boomerang) * (damaged.insert(target).second ? 1.0f : 2.0f);
    maze.DamageToBlock(target, damage);
    DebugCustom::LogFormat("[Boomerang] target={0}, bounces={1}, damage={2}", target, hits.size(), damage);
    const MazeMonsterData* team = maze.GetMonsterData(target);
    hits.push_back({target, team ? team->GetMeanHp() : 1});
    std::vector<int> candidates = maze.GetRevealedMonsters();
    std::erase(candidates, target);
    if (int(hits.size()) >= maxBounces || candidates.empty()) return hits;
    target = candidates[std::size_t(chance.Index(int(candidates.size())))];
  }
}

// ---- heroes
bool MazeRules::HasLivingHero() {
  return std::ranges::any_of(User().heroes.GetOwned(),
                             [](const UserHero* hero) { return User().maze.GetHeroHpPercent(hero->id) > 0; });
}

bool MazeRules::HaveBestFallen() {
  const std::vector<const UserHero*> best = User().heroes.GetHighestLevelHeroes(TeamDataTB::kPlaces);
  return std::ranges::none_of(best, [](const UserHero* hero) { return User().maze.GetHeroHpPercent(hero->id) > 0; });
}

void MazeRules::HealAllies(float percent) {
  UserModeMazeData& maze = User().maze;
  for (const UserHero* hero : User().heroes.GetOwned())
    if (const float hp = maze.GetHeroHpPercent(hero->id); hp > 0 && hp < 1)
      maze.SetHeroHpPercent(hero->id, hp + percent);
}

void MazeRules::GiveEnergy(int amount) {
  UserModeMazeData& maze = User().maze;
  for (const UserHero* hero : User().heroes.GetOwned())
    if (maze.GetHeroHpPercent(hero->id) > 0) maze.SetHeroEnergy(hero->id, maze.GetHeroEnergy(hero->id) + amount);
}

// The dead are the most hurt, so one order serves both cases.
MazeRules::Revived MazeRules::TempleRevive() {
  UserModeMazeData& maze = User().maze;
  const std::vector<const UserHero*> heroes = User().heroes.GetOwned();
  if (heroes.empty()) return {};
  const UserHero* hero = std::ranges::min(heroes, {}, [&](const UserHero* each) {
    return std::pair(std::max(maze.GetHeroHpPercent(each->id), 0.0f), -each->GetCombatPower(true));
  });
  const bool wasDead = maze.GetHeroHpPercent(hero->id) <= 0;
  maze.SetHeroHpPercent(hero->id, TeamCarry::kFullHp);
  return {hero, wasDead};
}

int MazeRules::CountPotions() { return ItemUtils::GetQuantityHave(ItemType::MAZE_RESURRECTION_POTION); }
bool MazeRules::CanStorePotion() { return CountPotions() < ModeMazeData::RESURRECTION_POTION_MAX_STORED; }
std::string MazeRules::PotionLimitText() {
  return Localize("Only a maximum of {0} potions can be stored", ModeMazeData::RESURRECTION_POTION_MAX_STORED);
}

bool MazeRules::UsePotion() {
  if (CountPotions() <= 0) return false;
  ItemUtils::Consume(ItemType::MAZE_RESURRECTION_POTION, 1, "use_maze_potion");
  UserModeMazeData& maze = User().maze;
  for (const UserHero* hero : User().heroes.GetOwned()) {
    maze.SetHeroHpPercent(hero->id, TeamCarry::kFullHp);
    maze.SetHeroEnergy(hero->id, TeamCarry::kFullEnergy);
  }
  maze.UsePotion();
  return true;
}

// ---- finds
std::vector<RewardData> MazeRules::ClaimBag(int index, bool isX3) {
  const MazeBlockData* tile = User().maze.GetBlockData(index);
  if (!tile || tile->type != MazeBlockType::BagRewards || tile->state != MazeBlockState::Revealed) return {};
  User().maze.CompleteBlock(index);
  return PayMazeBag(isX3);
}

std::vector<RewardData> MazeRules::ClaimChest(bool isX3) {
  const MazeFloorData* floor = User().maze.GetFloorData();
  if (!floor || floor->type != MazeFloorType::Rewarded || User().maze.isRewarded) return {};
  User().maze.OpenChest();
  return PayMazeChest(*floor, isX3);
}

std::vector<RewardData> MazeRules::ClaimAfterRun(const MazeFloorData* floorOfChest) {
  return floorOfChest ? PayMazeChest(*floorOfChest, true) : PayMazeBag(true);
}
