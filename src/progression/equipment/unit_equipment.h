// What one hero or turret wears: a gear in each of four slots, and three gemstones. A tap on a slot changes it.
#pragma once
#include "core/ids/gears.h"
#include "views/cells/cell_picture.h"
#include "views/wearer.h"

// A slot with something in it, or the sign of what belongs there: content/cells/equipment_slot.json.
class EquipmentSlot : public CellPicture {
public:
  void Load(const CellLook& worn, bool isEmpty, bool hasNews);
  FIELDS_OF(CellPicture, notify)

private:
  Ref<Object> notify;
};

class UnitEquipment : public Component {
public:
  Signal<> changed;
  void Load(Wearer shown, bool turnBasedBattles);  // "Best" tells what it changes there

  FIELDS(gear, gemstone, btAuto)
  void OnCreate() override;

private:
  std::vector<Ref<EquipmentSlot>> gear, gemstone;
  Ref<Button> btAuto;
  Wearer wearer;
  bool isTurnBased = false;

  void Refresh();
  void ShowLocked();
  bool PartsSet(const std::vector<GearID>& better) const;  // whose bonus is lost where his page is about
  void Change();                                           // what is worn is another now
  void OpenGear(GearSlotType slot);
  void ClickBest();
  void AskToPartSet();
  std::string ChangesByBestGears(bool inDuels) const;
  void TellWhyNothingIsBetter() const;
  float Attack(const std::vector<GearID>& gears, bool inDuels) const;
  bool WearBest(bool withGears);  // false when all of it is worn already
};
