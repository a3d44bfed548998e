// The timed events and what the player did in them.
#pragma once
#include "core/ids.h"
#include "data/records/base_user_data.h"
#include "data/records/ended_periods.h"
#include "data/records/user_event_evolution.h"
#include "data/records/user_event_runs.h"
#include "data/reward.h"

class UserEventData : public BaseUserData, public UserEventRuns {
public:
  void CheckDataTime();  // once the server's time and schedules are known

  // What events are played with.
  int GetQuantityHave(ItemType type) const;
  void Receive(ItemType type, int quantity);
  void Consume(ItemType type, int quantity);

  // The check-in pass: from an event's start one more day can be claimed every 24 hours. Days count from 0.
  void PurchaseBattlePass(GameEvent event);
  void ResetBattlePass(GameEvent event);
  bool IsPurchasedBattlePass(GameEvent event) const { return isPurchasedBattlePass.ValueOr(int(event), false); }
  bool IsPassedDayCheckIn(GameEvent event, int index) const;
  bool IsClaimedFreeBattlePass(GameEvent event, int index) const;
  bool IsClaimedPaidBattlePass(GameEvent event, int index) const;
  bool IsNotifyDailyRewards(GameEvent event) const;
  // They note what is due as claimed and return it; the caller gives it.
  std::vector<RewardData> ClaimCheckInRewards(GameEvent event, int index);
  std::vector<RewardData> ClaimAllCheckInRewards(GameEvent event);
  std::vector<RewardData> ClaimPaidSide(GameEvent event, DateTime start);  // of a run that has ended

  void RefreshNewDay() override;

  UserEventEvolutionData evolution;
  // The check-in pass of each event, by GameEvent.
  OrderedMap<int, bool> isPurchasedBattlePass;
  OrderedMap<int, std::vector<int>> claimedFreePass, claimedPaidPass;  // days from 0
  EndedPeriods ended;
  FIELDS_OF(UserEventRuns, evolution, isPurchasedBattlePass, claimedFreePass, claimedPaidPass, ended)
};
