/*
 * Holds what the cells of heroes and turrets need beyond their header: the level text and a hero's
 * outfit.
 */
#include "views/cells/cell_unit.h"

#include "core/localize_manager.h"
#include "data/units/outfit_data.h"

COMPONENT(CellHero)
COMPONENT(CellTurret)

template <class Id>
void CellUnit<Id>::ShowLevel(int level, bool on) {
  txLevel->object.SetShown(on);
  txLevel->text = Localize("Lv.{0}", level);
}
// Load() in the header calls ShowLevel(), whose body is only here, so both id types are
// instantiated explicitly. A further id type needs its own line.
template void CellUnit<HeroID>::ShowLevel(int level, bool on);
template void CellUnit<TurretID>::ShowLevel(int level, bool on);

// Uses the id that Load() stored, so it has to follow Load().
void CellHero::Wear(int outfit) { look->skin = SkinOfOutfit(id, outfit); }
