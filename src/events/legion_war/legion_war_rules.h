// The legion war: a horn strikes both legions, and one that falls pays the prize that was picked for it. What gives or
// takes something here also saves.
#pragma once
#include "data/events/game_event_data.h"
#include "data/reward_state.h"
#include "events/legion_war/user_event_legion_war.h"

ENUM(LegionSide, ANGEL, DEVIL)

struct LegionWarRewardData {
  int roundIndex = 0;  // the first in which it can be picked
  RewardData reward;
  int limit = 0;  // in one run, for both legions
  FIELDS(roundIndex, reward, limit)
};

struct EventLegionWarData : BaseGameEventData {
  std::vector<LegionWarRewardData> poolRewards;             // saves know them by their place
  std::vector<EventAccumulateRewardData> milestoneRewards;  // for so many attacks; claimed in order
  FIELDS_OF(BaseGameEventData, poolRewards, milestoneRewards)

  // Fragments of Mercury and Nyx stand for those of the two heroes that the server names.
  std::optional<RewardData> GetRewardByIndex(int index) const;
  static int GetLegionMaxHp(int level);
};

struct Legion {
  ProtectedInt &level, &hp, &rewardIndex;
};

struct LegionBlow {
  int damage = 0;
  int hpLeft = 0, maxHp = 0;  // before one that has fallen rises again
};
struct LegionAttack {
  LegionBlow angel, devil;
  std::vector<RewardData> prizes;  // given, and still to be shown
};

class LegionWarRules {
public:
  LegionWarRules();
  const EventLegionWarData& data;
  UserEventLegionWar& run;
  Legion Of(LegionSide side) const;

  // ---- prizes
  std::optional<RewardData> PrizeOf(LegionSide side) const { return data.GetRewardByIndex(Of(side).rewardIndex); }
  bool CanSelect(LegionSide side) const { return !PrizeOf(side); }  // one that is picked stays until the legion falls
  int GetLegionRewardRemaining(LegionSide side, int index) const;   // the other legion's pick holds one
  RewardState StateOfPrize(LegionSide side, int index) const;       // CLAIMED: none is left
  void SelectLegionReward(LegionSide side, int index);

  // ---- attacks
  std::optional<LegionAttack> BattleLegionWar();  // none without a horn or without both prizes
  static int RollDamage();

  RewardState StateOfMilestone(int index) const;
  bool IsAnyMilestoneReady() const;
  bool ClaimLegionMilestoneReward(int index);  // false: it is not ready, or not the next

private:
  LegionBlow LegionTakeDamage(LegionSide side, int damage);
  RewardData LevelUpLegion(LegionSide side);  // returns its prize
};
