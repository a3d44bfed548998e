// Counts how often in a row a hero has attacked the same enemy.
//   if (focus.Count(*target, 5)) ReloadStats();      its stacks have changed
#pragma once
#include "battle_realtime/combat/base_unit.h"

class Focus {
public:
  int stacks = 0;

  bool Count(const BaseUnit& target, int most, float keptForNext = 0) {
    const int before = stacks;
    stacks = target.battleId == lastTargetBattleId ? std::min(stacks + 1, most) : int(float(stacks) * keptForNext);
    lastTargetBattleId = target.battleId;
    return stacks != before;
  }

private:
  int lastTargetBattleId = -100;  // not the unit: who has fallen comes back as another
};
