#include "views/cells/obj_vip.h"

#include "data/profile/vip_data.h"

COMPONENT(ObjVip)

void ObjVip::LoadVip(int level) {
  txVip->text = std::to_string(level);
  object.SetShown(level > 0);
}

void ObjVip::LoadVipByPoint(int points) { LoadVip(VipUtils::GetVipByPoint(points)); }
void ObjVip::LoadCurrentVip() { LoadVip(VipUtils::GetCurrentVipLevel()); }
