#include "data/records/user_mode_maze_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/modes/mode_maze_data.h"
#include "data/records/team_carry.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "data/user_data.h"

// ---- the run
DateTime UserModeMazeData::GetDayStart() {
  return ModeMazeData::cycle.StartOf(ModeMazeData::cycle.IndexAt(MasterInfo::GetCurrentDateTime()));
}
DateTime UserModeMazeData::GetDayEnd() { return GetDayStart().AddDays(ModeMazeData::DURATION_DAY); }

void UserModeMazeData::Reset() {
  DebugCustom::Log("Reset Maze");
  monsterKills = floorIndex = usedPotions = 0;
  power = 0;
  isRewarded = false;
  blocks.clear();
  items.clear();
  relics.reset();
  teamHp.clear();
  teamEnergy.clear();
  isDataChanged = true;
}

void UserModeMazeData::BeginRun() {
  const int today = ModeMazeData::cycle.IndexAt(MasterInfo::GetCurrentDateTime());
  DebugCustom::LogFormat("[Maze] DateIndex={0} | TodayIndex={1}", dateIndex, today);
  User().challenges.SendBackFirstTeam(GameMode::MAZE);
  Reset();
  dateIndex = today;
}

const MazeFloorData* UserModeMazeData::GetFloorData() const {
  return GameData::staticData.maze->GetFloorData(floorIndex);
}

bool UserModeMazeData::IsConquered() const {
  return IsCompleteFloor() && !GameData::staticData.maze->GetFloorData(floorIndex + 1);
}

void UserModeMazeData::NextFloor() {
  if (!GameData::staticData.maze->GetFloorData(floorIndex + 1)) return;
  DebugCustom::LogFormat("NextFloor={0}", ++floorIndex);
  isRewarded = false;
  blocks.clear();
  isDataChanged = true;
}

void UserModeMazeData::OpenChest() { isRewarded = isDataChanged = true; }

// ---- what the player carries
void UserModeMazeData::StoreItem(MazeBlockType type) {
  items.push_back(type);
  isDataChanged = true;
}

void UserModeMazeData::RemoveStorageItem(int index) {
  if (index < 0 || index >= int(items.size())) return;
  items.erase(items.begin() + index);
  isDataChanged = true;
}

void UserModeMazeData::UsePotion() {
  ++usedPotions;
  isDataChanged = true;
}

float UserModeMazeData::GetHeroHpPercent(int heroId) const { return teamHp.ValueOr(heroId, TeamCarry::kFullHp); }
void UserModeMazeData::SetHeroHpPercent(int heroId, float percent) {
  TeamCarry(teamHp, teamEnergy, isDataChanged).SetHpPercent(heroId, percent);
}
int UserModeMazeData::GetHeroEnergy(int heroId) const { return teamEnergy.ValueOr(heroId, TeamCarry::kFirstEnergy); }
void UserModeMazeData::SetHeroEnergy(int heroId, int energy) {
  TeamCarry(teamHp, teamEnergy, isDataChanged).SetEnergy(heroId, energy);
}

// ---- the pass
void UserModeMazeData::PurchaseBattlePass(bool isPremium) {
  (isPremium ? isPurchasedPassPremium : isPurchasedPass) = isDataChanged = true;
}

bool UserModeMazeData::IsClaimedBattlePass(bool isPaid, int level) const {
  return std::ranges::count(isPaid ? claimedPaid : claimedFree, level) > 0;
}

void UserModeMazeData::ClaimBattlePass(bool isPaid, int level) { AddOnce(isPaid ? claimedPaid : claimedFree, level); }

std::vector<RewardData> UserModeMazeData::GetBattlePassClaimableRewards(const MazeBattlePassData& levelData,
                                                                        bool isClaim) {
  std::vector<RewardData> rewards;
  if (User().items.GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT) < levelData.points) return rewards;
  for (const bool isPaid : {false, true}) {
    if (IsClaimedBattlePass(isPaid, levelData.level) || (isPaid && !IsActiveBattlePass())) continue;
    std::ranges::copy(isPaid ? levelData.GetPaidRewards() : levelData.GetFreeRewards(), std::back_inserter(rewards));
    if (isClaim) ClaimBattlePass(isPaid, levelData.level);
  }
  return rewards;
}

std::vector<RewardData> UserModeMazeData::GetAllBattlePassClaimableRewards(bool isClaim) {
  std::vector<RewardData> rewards;
  for (const MazeBattlePassData& tier : GameData::staticData.maze->battlePasses)
    std::ranges::copy(GetBattlePassClaimableRewards(tier, isClaim), std::back_inserter(rewards));
  return rewards;
}

std::vector<RewardData> UserModeMazeData::ClaimPaidSide() {
  std::vector<RewardData> rewards;
  const int points = User().items.GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT);
  for (const MazeBattlePassData& tier : GameData::staticData.maze->battlePasses)
    if (IsActiveBattlePass() && points >= tier.points && AddOnce(claimedPaid, tier.level))
      std::ranges::copy(tier.GetPaidRewards(), std::back_inserter(rewards));
  return rewards;
}

void UserModeMazeData::RefreshNewMonth() {
  DebugCustom::Log("[Maze] Reset Month");
  User().items.RemoveConsumable(ItemType::MAZE_BATTLE_PASS_POINT);
  isPurchasedPass = isPurchasedPassPremium = false;
  claimedFree.clear();
  claimedPaid.clear();
  isDataChanged = true;
}
