#include "views/tells_of_item.h"

#include "core/ui/tells_on_tap.h"
#include "core/ui/ui_manager.h"
#include "data/reward.h"
#include "views/cells/reward_details.h"

COMPONENT(TellsOfItem)

void TellOfItem(ItemType item) { UIManager::Instance()->ShowTooltips(TextAbout({item, 1})); }

void TellsOfItem::OnCreate() {
  TapsOnAllOf(object).Connect(*this, [this] { TellOfItem(item); });
}
