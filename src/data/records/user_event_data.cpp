#include "core/master_info.h"
#include "data/events/remote_config.h"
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

void UserEventData::ResetBattlePass(GameEvent event) {
  isPurchasedBattlePass.Remove(int(event));
  claimedFreePass.Remove(int(event));
  claimedPaidPass.Remove(int(event));
  isDataChanged = true;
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
  if (type == ItemType::BATTLE_PASS_EXP) return GameData::userData.purchases.battlePassExp;
  if (const auto ticket = TicketOf(type)) return poolParty.GetTicketHave(*ticket);
  const ProtectedInt* counter = CounterOf(type, const_cast<UserEventData&>(*this));
  return counter ? int(*counter) : 0;
}

void UserEventData::Receive(ItemType type, int quantity) {
  if (quantity <= 0) return;
  if (const auto ticket = TicketOf(type)) poolParty.ReceiveTickets(*ticket, quantity);
  if (ProtectedInt* counter = CounterOf(type, *this)) *counter += quantity;
  if (type == ItemType::BATTLE_PASS_EXP) GameData::userData.purchases.ReceiveBattlePassExp(quantity);
  isDataChanged = true;
}

void UserEventData::Consume(ItemType type, int quantity) {
  if (quantity <= 0) return;
  if (const auto ticket = TicketOf(type)) poolParty.ConsumeTickets(*ticket, quantity);
  if (ProtectedInt* counter = CounterOf(type, *this)) *counter = std::max(*counter - quantity, 0);
  isDataChanged = true;
}
