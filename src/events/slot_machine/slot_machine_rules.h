// The slot machine: a spin's result is drawn, paid and saved first, and the reels then only show it. Its stars add up
// to milestones.
#pragma once
#include <array>

#include "data/events/game_event_data.h"
#include "data/reward_state.h"
#include "events/slot_machine/user_event_slot_machine.h"

ENUM(SlotMachineResult, MISS, MINA_X1, RANDOM_X3, MINA_X3, HEIRANI_X3, THOR_X3, BRUN_X3)

struct SlotMachineRewardData {
  SlotMachineResult type = SlotMachineResult::MISS;
  int starIncrease = 0;
  std::vector<RewardData> poolRewards;  // one of them is won
  FIELDS(type, starIncrease, poolRewards)

  const RewardData* GetRandomRewards() const;
};

struct EventSlotStarRewardMilestone {
  int starRequire = 0;
  RewardData rewardData;
  FIELDS(starRequire, rewardData)
};

struct EventSlotMachineData : BaseGameEventData {
  std::vector<SlotMachineRewardData> rewardBySingleSpin;
  std::vector<EventSlotStarRewardMilestone> starRewards;  // saves know them by their place
  FIELDS_OF(BaseGameEventData, rewardBySingleSpin, starRewards)

  const SlotMachineRewardData* GetData(SlotMachineResult result) const;
};

// The icons of a reel by their places on it.
struct SlotIcons {
  int count = 0;
  int brun = 0, thor = 0, heirani = 0, mina = 0;

  std::array<int, 3> Payline(SlotMachineResult result) const;  // an icon for each reel, which together show it
  std::array<int, 3> Around(int icon) const { return {(icon + count - 1) % count, icon, (icon + 1) % count}; }
};

struct SlotSpin {
  SlotMachineResult result = SlotMachineResult::MISS;
  int stars = 0;
  std::vector<RewardData> received;  // random stones can be of several kinds
};

class SlotMachineRules {
public:
  SlotMachineRules();
  const EventSlotMachineData& data;
  UserEventSlotMachine& run;

  std::optional<SlotSpin> Spin();  // none without a ticket
  static SlotMachineResult GetResultByRate();

  RewardState StateOfMilestone(int index) const;  // a hidden one is locked
  bool IsAnyMilestoneReady() const;
  bool ClaimSlotMachineStarRewards(int index);  // a card to choose from comes without the popup. False: it isn't ready
};
