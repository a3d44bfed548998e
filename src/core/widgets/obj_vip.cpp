#include "core/widgets/obj_vip.h"

#include "data/vip_data.h"
#include "startup/localize_manager.h"

COMPONENT(ObjVip)

void ObjVip::LoadVip(int level) {
  label->text = Format(Localize("VIP {0}"), level);
  object.SetShown(level > 0);
}

void ObjVip::LoadVipByPoint(int points) { LoadVip(VipUtils::GetVipByPoint(points)); }
void ObjVip::LoadCurrentVip() { LoadVip(VipUtils::GetCurrentVipLevel()); }
