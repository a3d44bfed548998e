// The next steps of the player's heroes and turrets: what each costs, and what stands in its way. Both kinds grow by
// the same rules, so all is written once: Unit is UserHero or UserTurret.
#pragma once
#include "core/ui/dot.h"
#include "data/records/user_hero.h"
#include "data/records/user_turret.h"
#include "progression/upgrade_button.h"

template <class Unit>
struct UnitUpgrade {
  using ID = typename Unit::ID;

  static Requirement LevelUpRequirement(const Unit& unit);
  static Requirement EvolveRequirement(const Unit& unit);

  // Back to level 1 for gems. Most of what was spent on levels comes back, and all that went into immortal grades.
  static Requirement ResetRequirement(const Unit& unit);
  static std::vector<RewardData> ResetRefund(const Unit& unit);

  // For one who is not there yet. A video counts for those whom videos bring.
  static Requirement SummonRequirement(ID id);
  static Requirement GemsRequirement(ID id);
  static void Join(ID id);

  // With all that the account gives; as he is, or at another level or grade.
  static Stats GetStats(const Unit& unit) { return GetStats(unit, Quality(int(unit.quality)), unit.level); }
  static Stats GetStats(const Unit& unit, Quality quality, int level, bool isTurnBased = false);

  static Unit OwnedOrNew(ID id);  // he who isn't there yet shows as he would join

  static Dot Waiting(ID id);  // he can join or evolve, or fights in the team and can gain a level
  static std::string GetName(ID id);
};
extern template struct UnitUpgrade<UserHero>;
extern template struct UnitUpgrade<UserTurret>;

TurretID& ShownTurret();  // at the upgrade tab: unless he has chosen another one, that with which he fights

// What the best turret and the best four heroes have all reached; some levels ask for it.
int GetTeamLevel();
int GetHeroesLevel();  // without the turret
