/*
 * Passes time checks, new days and item changes on to the runs of the events, and keeps a check-in
 * pass for each event. The free and the paid side of a day are noted separately as claimed, so a
 * pass bought late still opens the paid side of earlier days. When a run ends, ClaimPaidSide
 * collects what is still due before ResetBattlePass clears the pass.
 */
#include "data/records/user_event_data.h"

#include "core/game_config.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/events/game_event_data.h"
#include "data/events/remote_config.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

void UserEventData::CheckDataTime() {
  // CheckTime takes any other start for a new run, so it must wait until the real schedule is
  // known.
  if (!MasterInfo::IsFetchedData() || !RemoteConfig::isFetchedData) return;
  for (UserEventBase* event : All()) event->CheckTime();
  evolution.CheckTime();
}

void UserEventData::RefreshNewDay() {
  for (UserEventBase* event : All()) event->RefreshNewDay();
  evolution.RefreshNewDay();
  isDataChanged = true;
}

// ---- the check-in pass
void UserEventData::PurchaseBattlePass(GameEvent event) {
  isPurchasedBattlePass[int(event)] = true;
  isDataChanged = true;
}

void UserEventData::ResetBattlePass(GameEvent event) {
  // The three go together: claimed days left over would count as claimed in the next run too.
  isPurchasedBattlePass.Remove(int(event));
  claimedFreePass.Remove(int(event));
  claimedPaidPass.Remove(int(event));
  isDataChanged = true;
}

namespace {
bool HasBegun(int day, DateTime start) {
  const bool isAnnounced = start.UnixMilliseconds() > 0;  // else all days since 1970 would have begun
  // After 2.5 days, days 0, 1 and 2 have begun, whatever the hour at which the event started.
  return isAnnounced && MasterInfo::IsFetchedData() && (MasterInfo::GetCurrentDateTime() - start).TotalDays() >= day;
}
}  // namespace

bool UserEventData::IsPassedDayCheckIn(GameEvent event, int index) const {
  return HasBegun(index, GameConfig::Instance()->GetTimeEventStart(event));
}

bool UserEventData::IsClaimedFreeBattlePass(GameEvent event, int index) const {
  return std::ranges::count(claimedFreePass.ValueOr(int(event), {}), index) > 0;
}
bool UserEventData::IsClaimedPaidBattlePass(GameEvent event, int index) const {
  return std::ranges::count(claimedPaidPass.ValueOr(int(event), {}), index) > 0;
}

bool UserEventData::IsNotifyDailyRewards(GameEvent event) const {
  const BaseGameEventData* data = GameData::staticData.events->Find(event);
  // Days begin in order, so the first one that hasn't begun ends the search.
  for (int day = 0; data && day < int(data->checkinPrizes.size()) && IsPassedDayCheckIn(event, day); ++day)
    if (!IsClaimedFreeBattlePass(event, day) || (IsPurchasedBattlePass(event) && !IsClaimedPaidBattlePass(event, day)))
      return true;
  return false;
}

std::vector<RewardData> UserEventData::ClaimCheckInRewards(GameEvent event, int index) {
  const EventCheckInData& day = GetEventData(event).checkinPrizes.at(std::size_t(index));
  std::vector<RewardData> due;
  if (!IsPassedDayCheckIn(event, index)) return due;
  if (AddOnce(claimedFreePass[int(event)], index)) due = day.GetFreeRewards();
  std::vector<int>& paidDays = claimedPaidPass[int(event)];
  // The pass is asked first: otherwise the day would be noted as claimed with nothing given, and
  // be lost to a player who buys the pass later.
  if (IsPurchasedBattlePass(event) && AddOnce(paidDays, index))
    std::ranges::copy(day.GetPaidRewards(), std::back_inserter(due));
  isDataChanged = true;
  return due;
}

std::vector<RewardData> UserEventData::ClaimAllCheckInRewards(GameEvent event) {
  std::vector<RewardData> due;
  for (int day = 0; day < int(GetEventData(event).checkinPrizes.size()); ++day)
    std::ranges::copy(ClaimCheckInRewards(event, day), std::back_inserter(due));
  return due;
}

std::vector<RewardData> UserEventData::ClaimPaidSide(GameEvent event, DateTime start) {
  std::vector<RewardData> due;
  const BaseGameEventData* data = GameData::staticData.events->Find(event);
  if (!data || !IsPurchasedBattlePass(event)) return due;
  std::vector<int>& claimed = claimedPaidPass[int(event)];
  // Goes by the start it is given, as the announced one may already be the next run's. With 7
  // prizes and a start 3.5 days ago, days 0 to 3 are collected.
  for (int day = 0; day < int(data->checkinPrizes.size()) && HasBegun(day, start); ++day)
    if (AddOnce(claimed, day))
      std::ranges::copy(data->checkinPrizes.at(std::size_t(day)).GetPaidRewards(), std::back_inserter(due));
  return due;
}

// ---- what events are played with
int UserEventData::GetQuantityHave(ItemType type) const {
  if (type == ItemType::BATTLE_PASS_EXP) return User().purchases.battlePassExp;
  int have = 0;
  for (UserEventBase* run : All()) have += run->GetQuantityHave(type);
  return have;
}

void UserEventData::Receive(ItemType type, int quantity) {
  if (quantity <= 0) return;
  // Offered to each run: with UserEventBase::Add, one whose CounterOf returns null ignores it.
  for (UserEventBase* run : All()) run->Add(type, quantity);
  if (type == ItemType::BATTLE_PASS_EXP) User().purchases.ReceiveBattlePassExp(quantity);
  isDataChanged = true;
}

void UserEventData::Consume(ItemType type, int quantity) {
  if (quantity <= 0) return;
  // Spending is a negative Add, so a quantity below 0 would give items instead; the check above
  // rules that out.
  for (UserEventBase* run : All()) run->Add(type, -quantity);
  isDataChanged = true;
}
