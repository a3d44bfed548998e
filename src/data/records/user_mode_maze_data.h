// The maze: a run that lasts two days, and the pass of this month.
#pragma once
#include "data/modes/maze_board.h"
#include "data/records/base_user_data.h"

class UserModeMazeData : public BaseUserData {
public:
  float GetHeroHpPercent(int heroId) const;  // 0 to 1; whoever was not hurt in this run has all
  void Reset();                              // a new run

  void RefreshNewDay() override;
  void RefreshNewMonth() override;

  int dateIndex = 0;  // the cycle of two days to which the run belongs
  float power = 0;    // by which the monsters are scaled; 0 until the first ones are made
  int floorIndex = 0;
  bool isRewarded = false;  // the floor's chest is open
  int monsterKills = 0;
  std::vector<MazeBlockType> items;       // kept for later
  OrderedMap<int, MazeBlockData> blocks;  // the floor's 30 tiles; none before it is made
  std::optional<RelicBattleData> relics;
  IdMap<float> teamHp;              // shares by hero
  OrderedMap<int, int> teamEnergy;  // by hero
  int usedPotions = 0;
  bool isPurchasedPass = false, isPurchasedPassPremium = false;
  std::vector<int> claimedFree, claimedPaid;  // levels of the pass
  FIELDS(dateIndex, power, floorIndex, isRewarded, monsterKills, items, blocks, relics, teamHp, teamEnergy, usedPotions,
         isPurchasedPass, isPurchasedPassPremium, claimedFree, claimedPaid)
};
