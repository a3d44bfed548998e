// Tells all about one gear and lets the player sell it or change who wears it:
//   ShowGearInfo({.id = GearID::RARE_2_HEAD, .wearer = HeroID::MINA, .canEquip = true})
#pragma once
#include "core/ids.h"
#include "core/ids/event_id.h"
#include "core/ui/base_ui.h"
#include "views/cells/cell_picture.h"
#include "views/wearer.h"

class OwnedUnit;
struct GearData;

struct GearInfo {
  GearID id{};
  Wearer wearer{};  // who wears it or may put it on
  Wearer giver{};   // ... and who wears it until then; nobody: it comes out of the stock

  // The buttons. One that could do nothing now is not shown.
  bool canSell = false, canEquip = false, canUnequip = false;
  bool canReplace = false;  // puts it on in place of what is worn there
  Action change = nullptr;  // opens the choice of another gear for its slot
};
void ShowGearInfo(GearInfo info);

class LGearInfo : public BaseUI {
public:
  void Open(GearInfo shown);

  FIELDS_OF(BaseUI, btnBackground, btSell, btOpenInventoryChange, btEquip, btUnequip, btReplace, cell, textName,
            textKind, textWearer, textStats, textStatsArena, textSet, textSetBonus, textSetBonusArena, arena)
  void OnCreate() override;

private:
  Ref<Button> btnBackground, btSell, btOpenInventoryChange, btEquip, btUnequip, btReplace;
  Ref<CellPicture> cell;
  Ref<Text> textName, textKind, textWearer, textStats, textStatsArena, textSet, textSetBonus, textSetBonusArena;
  std::vector<Ref<Object>> arena;  // what is seen once the arena is open
  GearInfo info;

  void ShowGear(const GearData& gear);
  void CompareWithWorn(const GearData& gear);
  void ShowSet(const GearData& gear);
  void ShowButtons();
  void Dress(void (OwnedUnit::*step)(GearID), Event<GearID> event);
  void AskToSell();
  void Sell();
};
