// What a team gains from units of one faction, with the bonus of the shown team lit. The examples are of the factions
// that most of its units have.
#pragma once
#include "core/ids/units.h"
#include "core/ui/base_ui.h"

class FactionBonusDescription : public Component {
public:
  FactionBonusType type = FactionBonusType::NONE;
  Color colorOk, colorNotOk;  // of the texts
  void Highlight(bool isOn);
  void ShowFactions(const std::string& most, const std::string& next);  // sprites

  FIELDS(type, colorOk, colorNotOk, iconFactionBonus, AS(units, "unit"), textDescription, textAttack, textFireRate, lit)
  void OnCreate() override;

private:
  Ref<Group> iconFactionBonus;  // so many of one faction
  std::vector<Ref<Image>> units;
  Ref<Text> textDescription, textAttack, textFireRate;
  Ref<Object> lit;
};

class LFactionBonus : public BaseUI {
public:
  void Open(FactionBonusType type, const std::string& most, const std::string& next);  // its factions' sprites

  FIELDS_OF(BaseUI, btnBackground, notes)
  void OnCreate() override;

private:
  Ref<Button> btnBackground;
  std::vector<Ref<FactionBonusDescription>> notes;
};
