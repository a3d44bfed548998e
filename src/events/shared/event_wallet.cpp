/*
 * Writes the gold in short form and the gems in full, and only on Reload, so its owner decides
 * when a change shows.
 */
#include "events/shared/event_wallet.h"

#include "core/ids/items.h"
#include "core/shown_numbers.h"
#include "data/records/item_utils.h"
#include "data/records/user_item_data.h"
#include "data/user_data.h"

COMPONENT(EventWallet)

void EventWallet::Reload() {
  txGoldHave->text = ToShortString(User().items.gold);
  txGemHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(ItemType::GEM));
}
