// How much damage the turret and each hero have dealt in the battle.
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/static_game_data.h"
#include "data/units/static_unit_data.h"
#include "engine/ui/bar.h"
#include "heroes_realtime/base/base_hero.h"
#include "views/cells/cell_unit.h"

namespace {
class ElementDamageInfo : public Component {
public:
  FIELDS(cellHero, cellTurret, txDamageDealt, damageBar)

  void Load(const BasePlayer& unit, bool isTurret, float most, float sum) {
    const StaticUnitData& units = *GameData::staticData.units;
    const auto tell = [=, damage = unit.totalDamageDealt](const std::string& name) {
      const std::string share = ToStringRate(std::nearbyint(100 * damage / std::max(sum, 1.f)) / 100);
      UIManager::Instance()->ShowTooltips(
          Localize(name) + "\n" + Localize("Damage: {0} ({1})", std::int64_t(std::nearbyint(damage)), share),
          TextAlign::CENTER);
    };
    cellTurret->object.SetShown(isTurret);
    cellHero->object.SetShown(!isTurret);
    if (isTurret)
      cellTurret->Load(TurretID(unit.id), unit.quality, unit.level, false,
                       [tell, &units](TurretID id) { tell(units.GetTurretData(id)->turretName); });
    else {
      cellHero->Load(HeroID(unit.id), unit.quality, unit.level, false,
                     [tell, &units](HeroID id) { tell(units.GetHeroData(id)->heroName); });
      const BaseHero* fighter = unit.object.Find<BaseHero>();  // none before the castle at home
      if (fighter) cellHero->Wear(fighter->Outfit());
    }

    constexpr float kCounting = 1;  // seconds
    const float damage = unit.totalDamageDealt, share = most > 0 ? damage / most : 0;
    Animate(object, kCounting, [this, damage, share](float part) {
      damageBar->value = share * part;
      txDamageDealt->text = Format("{0:n0}", std::int64_t(std::nearbyint(damage * part)));
    });
  }

private:
  Ref<CellHero> cellHero;
  Ref<CellTurret> cellTurret;
  Ref<Text> txDamageDealt;
  Ref<Bar> damageBar;
};
COMPONENT(ElementDamageInfo)

class LDamageInfo : public BaseUI {
public:
  FIELDS_OF(BaseUI, elements, txReach)

  void OnEnable() override {
    const Ref<GameController> battle = GameController::Instance();
    if (!battle) return;  // a picture of the layout
    const BaseMode& mode = *battle->mode;
    std::vector<const BasePlayer*> units;
    if (mode.turret) units.push_back(&mode.turret->object.Get<BasePlayer>());
    for (const Ref<BaseUnit>& hero : mode.heroes) units.push_back(&hero->object.Get<BasePlayer>());

    float most = 0, sum = 0;
    for (const BasePlayer* unit : units) {
      most = std::max(most, unit->totalDamageDealt);
      sum += unit->totalDamageDealt;
    }
    elements->Show<ElementDamageInfo>(units, [&](ElementDamageInfo& element, const BasePlayer* unit) {
      element.Load(*unit, mode.turret && unit == units.front(), most, sum);
    });
    const bool hasKeptAllAway = mode.turret && mode.isWon && mode.castle->HpPercent() >= 1;
    txReach->SetShown(hasKeptAllAway && LeavesHeroesNothing(*units.front(), units, sum));
  }

private:
  Ref<Cells> elements;
  Ref<Object> txReach;

  // Else he may take his heroes for weak, or asleep. Where foes did come near, they are weak.
  static bool LeavesHeroesNothing(const BasePlayer& turret, const std::vector<const BasePlayer*>& units, float sum) {
    constexpr float kNearlyAll = .8f;
    const auto isShorter = [&](const BasePlayer* unit) { return unit->stats.attackRange < turret.stats.attackRange; };
    return turret.totalDamageDealt > sum * kNearlyAll && std::ranges::any_of(units, isShorter);
  }
};
COMPONENT(LDamageInfo)
}  // namespace
