// The skills of the turret that the upgrade tab shows.
#include "core/home_arrival.h"
#include "core/ui/base_ui.h"
#include "data/records/user_turret.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "progression/units/skill_list.h"

namespace {
class LTurretSkills : public BaseUI {
public:
  FIELDS_OF(BaseUI, skills)

  void OnEnable() override {
    const TurretID id = ThisRun<HomeArrival>().upgradeTurret;
    const UserTurret* turret = User().turrets.Find(id);
    const int level = turret ? int(turret->level) : 1;
    const Quality quality = turret ? Quality(int(turret->quality)) : Quality::COMMON;
    ShowSkills(*skills, ShownSkills(*GameData::staticData.units->GetTurretData(id), level, quality));
  }

private:
  Ref<Cells> skills;
};
COMPONENT(LTurretSkills)
}  // namespace
