// The skills of the turret that the upgrade tab shows.
#include "core/ui/base_ui.h"
#include "data/units/static_unit_data.h"
#include "progression/units/skill_list.h"
#include "progression/units/unit_upgrade.h"

namespace {
class LTurretSkills : public BaseUI {
public:
  FIELDS_OF(BaseUI, skills)

  void OnEnable() override {
    const TurretID id = ShownTurret();
    const UserTurret turret = UnitUpgrade<UserTurret>::OwnedOrNew(id);
    ShowSkills(*skills, ShownSkills(*GameData::staticData.units->GetTurretData(id), turret.level,
                                    Quality(int(turret.quality)), UnitUpgrade<UserTurret>::GetStats(turret)));
  }

private:
  Ref<Cells> skills;
};
COMPONENT(LTurretSkills)
}  // namespace
