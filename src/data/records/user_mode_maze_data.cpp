#include "core/debug_custom.h"
#include "core/master_info.h"
#include "data/modes/mode_maze_data.h"
#include "data/user_data.h"

float UserModeMazeData::GetHeroHpPercent(int heroId) const { return teamHp.ValueOr(heroId, 1); }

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

void UserModeMazeData::RefreshNewDay() {
  const int today = ModeMazeData::cycle.IndexAt(MasterInfo::GetCurrentDateTime());
  DebugCustom::Log(Format("[Maze] DateIndex={0} | TodayIndex={1}", dateIndex, today));
  if (today == dateIndex) return;
  Reset();
  dateIndex = today;
}

void UserModeMazeData::RefreshNewMonth() {
  DebugCustom::Log("[Maze] Reset Month");
  GameData::userData.items.RemoveConsumable(ItemType::MAZE_BATTLE_PASS_POINT);
  isPurchasedPass = isPurchasedPassPremium = false;
  claimedFree.clear();
  claimedPaid.clear();
  isDataChanged = true;
}
