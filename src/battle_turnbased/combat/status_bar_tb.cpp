#include "battle_turnbased/combat/status_bar_tb.h"

#include "battle_turnbased/combat/base_unit_tb.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"

COMPONENT(StatusBarTB)

void StatusBarTB::Init(const BaseUnitTB& unit) {
  hp->color = unit.isTeamA ? "moss" : "ember";
  level->text = Format("{0}", unit.battleData.level);
  level->color = Color::Named(GameData::staticData.units->GetQualityData(unit.battleData.quality).color + "+45");
  level->object.SetShown(!unit.isBigBoss);
  const FactionData* data = GameData::staticData.factions->Find(unit.factionType);
  faction->object.SetShown(data);
  if (data) faction->sprite = data->Icon();
}

void StatusBarTB::Load(const BaseUnitTB& unit) {
  hp->value = unit.HpPercent();
  mp->value = unit.EnergyPercent();
  highlightFullEnergy->SetShown(mp->value >= 1);
  std::vector<StatusIcon> now = unit.GetStatusIcons();
  if (now == icons) return;
  icons = std::move(now);
  effects->Show<Image>(icons, [](Image& cell, const StatusIcon& icon) {
    cell.sprite = Format("ui/status?color={0}&g={1}", icon.isGood ? "moss" : "ember", icon.glyph);
    cell.object.Part("count").Get<Text>().text = icon.stacks > 1 ? Format("{0}", icon.stacks) : "";
  });
}
