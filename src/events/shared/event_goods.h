// What events sell and what their ads pay. Nothing here needs a screen: the store may confirm long after it has closed.
#pragma once
#include "data/events/game_event_data.h"
#include "data/records/item_utils.h"

bool IsUnannounced(const struct Purchase&);  // `isTooEarly` of what is for an event that the server has still to tell

int StockLeft(const EventShopItemData& item, int index);      // of one with a limit
bool IsInStock(const EventShopItemData& item, int index);     // never after the event
void GiveShopItem(const EventShopItemData& item, int index);  // it has been paid for

int AdsLeft(const BaseGameEventData& event);  // today
void GiveAdItems(const BaseGameEventData& event);

// For the dot of its banner: a check-in, an ad, or enough of what a move costs.
bool IsAnythingLeft(GameEvent event, int itemsForMove = 1);

// All events share two products for their passes, so a purchase says whose it is.
struct EventPassOrder {
  GameEvent event{};
  FIELDS(event)
};

std::string StockText(int left, int limit);   // "2/5", or "∞" for a prize that never runs out
bool IsPrizeHidden(const RewardData& prize);  // what belongs to signature items is, until the player has those

// Gives it with the reward popup, though never over a battle, tells the event's screen and saves. What was claimed for
// it is noted before.
void GiveEventRewards(const std::vector<RewardData>& rewards, const std::string& trackingPosition,
                      ReceiveOptions options = {.showPopup = true});
