/*
 * Shows a VIP level and hides the whole object at 0 or less. LoadVipOf() notes whether the level
 * shown is the player's own, and the listener reloads it on new points only in that case.
 */
#include "views/cells/obj_vip.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/services/service.h"
#include "data/profile/vip_data.h"
#include "startup/outside/player_account.h"

COMPONENT(ObjVip)

void ObjVip::OnBuilt() {
  Listen(EventID::ReceiveVipPoint, *this, [this] {  // a shop may lie above this
    if (isOwn) LoadCurrentVip();
  });
}

void ObjVip::LoadVip(int level) {
  txVip->text = std::to_string(level);
  object.SetShown(level > 0);
}

void ObjVip::LoadVipOf(const std::string& playerId, int points) {
  isOwn = playerId == Service<PlayerAccount>().GetID();  // the server knows his last purchase later
  // For the player himself the given points are ignored and the level known locally is shown.
  isOwn ? LoadCurrentVip() : LoadVip(VipUtils::GetVipByPoint(points));
}
void ObjVip::LoadCurrentVip() { LoadVip(VipUtils::GetCurrentVipLevel()); }
