#include "views/tells_of_item.h"

#include "core/ui/ui_manager.h"
#include "data/reward.h"
#include "views/cells/reward_details.h"

COMPONENT(TellsOfItem)

void TellOfItem(ItemType item) { UIManager::Instance()->ShowTooltips(TextAbout({item, 1})); }

void TellsOfItem::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { TellOfItem(item); });
}
