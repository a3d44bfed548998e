// The dungeon's popups about the player's heroes: how they are, and what his stones can do for them.
#pragma once
#include "core/ids.h"
#include "core/ids/stats.h"
#include "core/ui/base_ui.h"
#include "engine/ui/button.h"
#include "engine/ui/cells.h"
#include "engine/ui/text.h"
#include "views/quantity_purchase.h"

// Its heroes stay in it until it is opened again, whatever becomes of them.
class PopupDungeonHeroes : public BaseUI {
public:
  void Open(std::vector<HeroID> listed);
  FIELDS_OF(BaseUI, groupCard)

protected:
  std::function<void(HeroID)> clickHero;
  void ReloadHeroes();

private:
  Ref<Cells> groupCard;
  std::vector<HeroID> heroes;
};

class PopupDungeonSupport : public BaseUI {
public:
  void LeadTo(PopupDungeonHeroes& popupHeal, PopupDungeonHeroes& popupRevive, BaseUI& popupBlessing);
  FIELDS_OF(BaseUI, btHeal, btRevive, btBlessing)

private:
  Ref<Button> btHeal, btRevive, btBlessing;
};

class ElementDungeonBlessing : public Component {
public:
  StatsModifierType statType = StatsModifierType::NONE;
  int countPreview = 0;  // chosen, but not yet bought
  Signal<> changed;
  void Choose(int count);  // as far as there is room

  FIELDS(statType, txTotalBonus, txDescription, btMinus, btPlus, AS(buttonCells, "step"))
  void OnCreate() override;

private:
  Ref<Text> txTotalBonus, txDescription;
  Ref<Button> btMinus, btPlus;
  std::vector<Ref<Button>> buttonCells;

  int Purchased() const;
  void ReloadInfo();
};

class PopupDungeonSupportBlessing : public BaseUI {
public:
  Signal<> blessed;
  void ReloadStones();

  FIELDS_OF(BaseUI, AS(elementBlessings, "blessing"), btConfirm, txTokenNeed)
  void OnCreate() override;
  void OnEnable() override;

private:
  std::vector<Ref<ElementDungeonBlessing>> elementBlessings;
  Ref<Button> btConfirm;
  Ref<Text> txTokenNeed;
  int stoneNeed = 0;

  void ClickBtConfirm();
};

class PopupBuyDungeonToken : public PopupQuantityPurchase {
public:
  Signal<> bought;

private:
  Offer GetOffer() const override;
  void OnBought() override { bought(); }
};
