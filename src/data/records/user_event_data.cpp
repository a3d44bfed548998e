#include "data/records/user_event_data.h"

#include "core/game_config.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/protected_number.h"
#include "data/events/game_event_data.h"
#include "data/events/remote_config.h"
#include "data/events/user_event_base.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

void UserEventData::CheckDataTime() {
  if (!MasterInfo::IsFetchedData() || !RemoteConfig::isFetchedData) return;
  for (UserEventBase* event : MiniGames()) event->CheckTime();
  if (evolution.CheckTime()) isDataChanged = true;
}

void UserEventData::RefreshNewDay() {
  for (UserEventBase* event : MiniGames()) event->RefreshNewDay();
  evolution.RefreshNewDay();
  isDataChanged = true;
}

UserEventBase& UserEventData::Of(GameEvent event) {
  for (UserEventBase* run : MiniGames())
    if (run->GetEventID() == event) return *run;
  throw std::runtime_error("Not implements=" + NameOf(event));
}

// ---- the check-in pass
void UserEventData::PurchaseBattlePass(GameEvent event) {
  isPurchasedBattlePass[int(event)] = true;
  isDataChanged = true;
}

void UserEventData::ResetBattlePass(GameEvent event) {
  isPurchasedBattlePass.Remove(int(event));
  claimedFreePass.Remove(int(event));
  claimedPaidPass.Remove(int(event));
  isDataChanged = true;
}

bool UserEventData::IsPassedDayCheckIn(GameEvent event, int index) const {
  const DateTime start = GameConfig::Instance()->GetTimeEventStart(event);
  const bool isAnnounced = start.UnixMilliseconds() > 0;  // else all days since 1970 would have begun
  return isAnnounced && MasterInfo::IsFetchedData() && (MasterInfo::GetCurrentDateTime() - start).TotalDays() >= index;
}

bool UserEventData::IsClaimedFreeBattlePass(GameEvent event, int index) const {
  return std::ranges::count(claimedFreePass.ValueOr(int(event), {}), index) > 0;
}
bool UserEventData::IsClaimedPaidBattlePass(GameEvent event, int index) const {
  return std::ranges::count(claimedPaidPass.ValueOr(int(event), {}), index) > 0;
}

bool UserEventData::IsNotifyDailyRewards(GameEvent event) const {
  const BaseGameEventData* data = GameData::staticData.events->Find(event);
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

// ---- what events are played with
namespace {
// Those that are a plain number in the event's part of the record.
ProtectedInt* CounterOf(ItemType type, UserEventData& events) {
  switch (type) {
    case ItemType::EVENT_TREASURE_HUNT_MEDAL: return &events.treasureHunt.items;
    case ItemType::EVENT_SLOT_MACHINE_TICKET: return &events.slotMachine.items;
    case ItemType::EVENT_LEGION_WAR_ITEM: return &events.legionWar.horns;
    case ItemType::EVENT_POOL_PARTY_ITEM: return &events.poolParty.items;
    case ItemType::EVENT_BINGO_ITEM_PLAY: return &events.bingo.items;
    case ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD: return &events.bingo.tokens;
    case ItemType::EVENT_BINGO_LOTTERY_FRAGMENT: return &events.bingo.lotteryFragments;
    default: return nullptr;
  }
}
std::optional<PoolPartyTicketType> TicketOf(ItemType type) {
  if (type < ItemType::EVENT_POOL_PARTY_TICKET_S || type > ItemType::EVENT_POOL_PARTY_TICKET_B) return {};
  return PoolPartyTicketType(int(type) - int(ItemType::EVENT_POOL_PARTY_TICKET_S));
}
}  // namespace

int UserEventData::GetQuantityHave(ItemType type) const {
  if (type == ItemType::BATTLE_PASS_EXP) return User().purchases.battlePassExp;
  if (const auto ticket = TicketOf(type)) return poolParty.GetTicketHave(*ticket);
  const ProtectedInt* counter = CounterOf(type, const_cast<UserEventData&>(*this));
  return counter ? int(*counter) : 0;
}

void UserEventData::Receive(ItemType type, int quantity) {
  if (quantity <= 0) return;
  if (const auto ticket = TicketOf(type)) poolParty.ReceiveTickets(*ticket, quantity);
  if (ProtectedInt* counter = CounterOf(type, *this)) *counter += quantity;
  if (type == ItemType::BATTLE_PASS_EXP) User().purchases.ReceiveBattlePassExp(quantity);
  isDataChanged = true;
}

void UserEventData::Consume(ItemType type, int quantity) {
  if (quantity <= 0) return;
  if (const auto ticket = TicketOf(type)) poolParty.ConsumeTickets(*ticket, quantity);
  if (ProtectedInt* counter = CounterOf(type, *this)) *counter -= quantity;
  isDataChanged = true;
}
