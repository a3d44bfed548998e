// Heroes and turrets in lists of screens: content/cells/hero.json and turret.json.
#pragma once
#include "views/cells/cell_picture.h"

template <class Id>
class CellUnit : public CellPicture {
public:
  // A tap tells the unit's id. Without an action the cell lets taps through.
  void Load(Id newId, Quality quality, int level, bool isShowLevel, std::function<void(Id)> action = nullptr) {
    id = newId;
    clickAction = std::move(action);
    Show(LookOf(id, quality), isShowLevel);
    ShowLevel(level, isShowLevel);
    object.Get<Image>().catchesTaps = bool(clickAction);
  }
  void Highlight(bool on) { highlight->SetShown(on); }

  FIELDS_OF(CellPicture, txLevel, highlight)
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (clickAction) clickAction(id);
    });
  }

  Ref<Text> txLevel;

protected:
  Id id{};

private:
  Ref<Object> highlight;
  std::function<void(Id)> clickAction;
  void ShowLevel(int level, bool on);
};

class CellHero : public CellUnit<HeroID> {
public:
  void Wear(int outfit);  // until the next Load()
};
class CellTurret : public CellUnit<TurretID> {};
