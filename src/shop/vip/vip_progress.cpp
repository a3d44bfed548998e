// The player's VIP level and the way to the next one: cells/vip_progress.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/profile/vip_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"

namespace {
class VipProgress : public Component {
public:
  FIELDS(txCurVipLevel, txVipProgress, imgVipProgress)

  void OnCreate() override {
    Listen(EventID::ReceiveVipPoint, *this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<Text> txCurVipLevel, txVipProgress;
  Ref<Bar> imgVipProgress;

  void Refresh() {
    const int level = VipUtils::GetCurrentVipLevel(), points = User().profile.vipPoints;
    const VipData* next = GameData::staticData.vip->Find(level + 1);
    txCurVipLevel->text = Localize("VIP {0}", level);
    txVipProgress->text =
        next ? Format("{0:n0}/{1:n0}", points, next->point) : Format("{0:n0}", VipUtils::GetCurrentVipData()->point);
    imgVipProgress->value = next ? float(points) / float(next->point) : 1;
  }
};
COMPONENT(VipProgress)
}  // namespace
