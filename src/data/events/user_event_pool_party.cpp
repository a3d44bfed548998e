#include "data/events/user_event_pool_party.h"

#include <algorithm>

PoolPartyTicketType KeyRules<PoolPartyTicketType>::Read(const std::string& text) {
  const bool isNumber = text.find_first_not_of("0123456789") == std::string::npos;
  return isNumber ? PoolPartyTicketType(KeyRules<int>::Read(text)) : ValueOf<PoolPartyTicketType>(text);
}

int UserEventPoolParty::GetTicketHave(PoolPartyTicketType type) const { return tickets.ValueOr(type, 0); }
void UserEventPoolParty::ReceiveTickets(PoolPartyTicketType type, int quantity) {
  if (quantity > 0) tickets[type] += quantity;
}
void UserEventPoolParty::ConsumeTickets(PoolPartyTicketType type, int quantity) {
  if (quantity > 0) tickets[type] = std::max(GetTicketHave(type) - quantity, 0);
}
