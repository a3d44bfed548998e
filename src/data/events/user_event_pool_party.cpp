#include "data/events/user_event_pool_party.h"

#include <algorithm>

int UserEventPoolParty::GetTicketHave(PoolPartyTicketType type) const { return tickets.ValueOr(int(type), 0); }
void UserEventPoolParty::ReceiveTickets(PoolPartyTicketType type, int quantity) {
  if (quantity > 0) tickets[int(type)] += quantity;
}
void UserEventPoolParty::ConsumeTickets(PoolPartyTicketType type, int quantity) {
  if (quantity > 0) tickets[int(type)] = std::max(GetTicketHave(type) - quantity, 0);
}
