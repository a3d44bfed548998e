#include "battle_turnbased/combat/status_bar_tb.h"

#include <algorithm>

#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "engine/objects/clock.h"

COMPONENT(StatusBarTB)

namespace {
// The same sign stands for a stat that is raised and for one that is lowered; their colours differ.
struct Sign {
  const char* glyph;
  IconStatusTypeTB good, bad;
};

std::string SpriteOf(IconStatusTypeTB type) {
  using enum IconStatusTypeTB;
  static constexpr Sign kSigns[] = {
      {"⚔️", BUFF_ATTACK, DEBUFF_ATTACK},
      {"🛡️", BUFF_DEF, DEBUFF_DEF},
      {"👟", BUFF_SPEED, DEBUFF_SPEED},
      {"🎯", BUFF_CRIT_RATE, DEBUFF_CRIT_RATE},
      {"💥", BUFF_CRIT_DAMAGE, DEBUFF_CRIT_DAMAGE},
      {"✨", BUFF_SKILL_DAMAGE, DEBUFF_SKILL_DAMAGE},
      {"👁️", BUFF_ACCURACY, DEBUFF_ACCURACY},
      {"🔪", BUFF_PURE_DAMAGE, DEBUFF_PURE_DAMAGE},
      {"💪", BUFF_AMPLIFY_DAMAGE, NONE},
      {"💔", NONE, DEBUFF_AMPLIFY_DAMAGE_TAKEN},
      {"✋", BUFF_BLOCK, DEBUFF_BLOCK},
      {"🏹", BUFF_DEF_PIERCE, DEBUFF_DEF_PIERCE},
      {"🧘", BUFF_CC_RESISTANCE, DEBUFF_CC_RESISTANCE},
      {"🧱", BUFF_REDUCE_DAMAGE, DEBUFF_REDUCE_DAMAGE},
      {"❤️", BUFF_HEAL_EFFECT, DEBUFF_HEAL_EFFECT},
      {"🩹", NONE, DEBUFF_IGNORE_HEAL},
      {"🔥", NONE, BURN},
      {"☠️", NONE, POISON},
      {"🩸", NONE, BLEED},
      {"🚫", NONE, DISARM},
      {"💗", HEAL_OVER_TIME, NONE},
      {"👤", DEADPOOL_NINJA_SOUL, NONE},
      {"😤", RUBEUS_FRENZY, NONE},
      {"🗡️", MIST_BLADE, NONE},
      {"🪷", SERAPHINA_HOLY_WATER, NONE},
      {"🧪", NONE, SOPHIA_AMPLIFY_DAMAGE},
      {"🌙", NONE, HEIRANI_PUNISH},
  };
  for (const Sign& sign : kSigns)
    if (type == sign.good || type == sign.bad)
      return Format("ui/status?color={0}&g={1}", type == sign.good ? "moss" : "ember", sign.glyph);
  return "";
}
}  // namespace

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
  constexpr float kLostInSecond = .8f;
  hp->value = unit.HpPercent();
  hp->lost = std::max(hp->value, hp->lost - kLostInSecond * Time::frame);
  mp->value = unit.EnergyPercent();
  highlightFullEnergy->SetShown(mp->value >= 1);
  std::vector<IconStatusTB> now = unit.GetStatusIcons();
  if (now == icons) return;
  icons = std::move(now);
  effects->Show<Image>(icons, [](Image& cell, const IconStatusTB& icon) {
    cell.sprite = SpriteOf(icon.type);
    cell.object.Part("count").Get<Text>().text = icon.stacks > 1 ? Format("{0}", icon.stacks) : "";
  });
}
