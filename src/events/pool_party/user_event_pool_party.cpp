/*
 * Keeps the prize tickets in a map by grade and lets the general item calls reach it, by turning
 * ticket items into grades and passing other items on to UserEventBase.
 */
#include "events/pool_party/user_event_pool_party.h"

#include <algorithm>

PoolPartyTicketType KeyRules<PoolPartyTicketType>::Read(const std::string& text) {
  // Digits alone are a grade's number, so "2" and "B" both give B.
  const bool isNumber = text.find_first_not_of("0123456789") == std::string::npos;
  return isNumber ? PoolPartyTicketType(KeyRules<int>::Read(text)) : ValueOf<PoolPartyTicketType>(text);
}

namespace {
std::optional<PoolPartyTicketType> TicketOf(ItemType type) {
  if (type < ItemType::EVENT_POOL_PARTY_TICKET_S || type > ItemType::EVENT_POOL_PARTY_TICKET_B) return {};
  return PoolPartyTicketType(int(type) - int(ItemType::EVENT_POOL_PARTY_TICKET_S));
}
}  // namespace

int UserEventPoolParty::GetTicketHave(PoolPartyTicketType type) const { return tickets.ValueOr(type, 0); }
void UserEventPoolParty::ReceiveTickets(PoolPartyTicketType type, int quantity) {
  if (quantity > 0) tickets[type] += quantity;
}
void UserEventPoolParty::ConsumeTickets(PoolPartyTicketType type, int quantity) {
  // Stops at zero: taking 5 from 3 leaves 0.
  if (quantity > 0) tickets[type] = std::max(GetTicketHave(type) - quantity, 0);
}

int UserEventPoolParty::GetQuantityHave(ItemType type) {
  const auto ticket = TicketOf(type);
  return ticket ? GetTicketHave(*ticket) : UserEventBase::GetQuantityHave(type);
}

void UserEventPoolParty::Add(ItemType type, int quantity) {
  const auto ticket = TicketOf(type);
  if (!ticket) return UserEventBase::Add(type, quantity);
  // A negative amount takes tickets away, and zero changes nothing, as both methods ignore it.
  quantity > 0 ? ReceiveTickets(*ticket, quantity) : ConsumeTickets(*ticket, -quantity);
}
