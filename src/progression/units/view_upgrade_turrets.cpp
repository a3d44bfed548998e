// The turrets, and the growth of the one that is chosen.
#include "core/ui/while_open.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "progression/units/trial.h"
#include "progression/units/unit_panel.h"
#include "progression/upgrade_view.h"
#include "views/cells/card_unit.h"

namespace {
class ViewUpgradeTurrets : public UpgradeView {
public:
  FIELDS_OF(UpgradeView, turrets, panel, btSkills, btTrial)

  void OnCreate() override {
    panel->changed.Connect(*this, [this] { ShowCards(); });
    btTrial->clicked.Connect(*this, [] { TryTurret(ShownTurret()); });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { Refresh(); });
  }

  Dot Waiting() const override {
    return Strongest(GameData::staticData.units->turrets,
                     [](const TurretData& turret) { return UnitUpgrade<UserTurret>::Waiting(turret.id); });
  }

private:
  Ref<Cells> turrets;
  Ref<TurretPanel> panel;
  Ref<Object> btSkills;
  Ref<Button> btTrial;

  void Refresh() {
    ShowCards();
    panel->Load(ShownTurret());
    btSkills->SetShown(!GameData::staticData.units->GetTurretData(ShownTurret())->skills.empty());
  }
  void ShowCards() {
    turrets->Show<CardTurret>(GameData::staticData.units->turrets, [this](CardTurret& card, const TurretData& turret) {
      card.Init(turret.id, [this](TurretID id) {
        ShownTurret() = id;
        Refresh();
      });
      card.Highlight(turret.id == ShownTurret());
      const UserTurretData& owned = User().turrets;
      card.object.Get<Group>().isGrey = !owned.IsAcquired(turret.id) && !owned.IsReadySummon(turret.id);
      card.SetDot(UnitUpgrade<UserTurret>::Waiting(turret.id));
    });
  }
};
COMPONENT(ViewUpgradeTurrets)
}  // namespace
