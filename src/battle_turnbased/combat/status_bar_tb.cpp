/*
 * Fills the bar over a battle unit and words the text that explains it. Init sets what Load leaves
 * alone, such as colours, level and faction, and has to come first, since it also decides how many
 * icons Load has room for. Load then brings HP, energy and icons up to date, and refills the icon
 * cells only when the list differs from the one shown. Describe needs no bar: it reads the unit
 * itself and goes through its icons uncut. Both take names, signs and colours from the table in
 * FindSign.
 */
#include "battle_turnbased/combat/status_bar_tb.h"

#include <algorithm>

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/units/factions.h"
#include "data/units/guild_boss_data.h"
#include "data/units/static_unit_data.h"
#include "engine/objects/clock.h"
#include "engine/ui/layout.h"

COMPONENT(StatusBarTB)

namespace {
// The same sign stands for a stat that is raised and for one that is lowered; their colours differ.
struct Sign {
  const char *glyph, *name;
  IconStatusTypeTB good, bad;
};

// Null means that no row has the type; SpriteOf and Told then give an empty string. NONE fills the
// unused side of one-sided rows, so a search for NONE does not fail but finds the first of them,
// "Damage".
const Sign* FindSign(IconStatusTypeTB type) {
  using enum IconStatusTypeTB;
  static constexpr Sign kSigns[] = {
      {"⚔️", "Attack", BUFF_ATTACK, DEBUFF_ATTACK},
      {"🛡️", "Defense", BUFF_DEF, DEBUFF_DEF},
      {"👟", "Speed", BUFF_SPEED, DEBUFF_SPEED},
      {"🎯", "Crit Rate", BUFF_CRIT_RATE, DEBUFF_CRIT_RATE},
      {"💥", "Crit Damage", BUFF_CRIT_DAMAGE, DEBUFF_CRIT_DAMAGE},
      {"✨", "Skill Damage", BUFF_SKILL_DAMAGE, DEBUFF_SKILL_DAMAGE},
      {"👁️", "Accuracy", BUFF_ACCURACY, DEBUFF_ACCURACY},
      {"🔪", "Pure Damage", BUFF_PURE_DAMAGE, DEBUFF_PURE_DAMAGE},
      {"💪", "Damage", BUFF_AMPLIFY_DAMAGE, NONE},
      {"💔", "Damage Reduction", NONE, DEBUFF_AMPLIFY_DAMAGE_TAKEN},
      {"✋", "Block", BUFF_BLOCK, DEBUFF_BLOCK},
      {"🏹", "Def Pierce", BUFF_DEF_PIERCE, DEBUFF_DEF_PIERCE},
      {"🧘", "Control Resistance", BUFF_CC_RESISTANCE, DEBUFF_CC_RESISTANCE},
      {"🧱", "Damage Reduction", BUFF_REDUCE_DAMAGE, DEBUFF_REDUCE_DAMAGE},
      {"❤️", "Healing effect", BUFF_HEAL_EFFECT, DEBUFF_HEAL_EFFECT},
      {"🩹", "Healing effect", NONE, DEBUFF_IGNORE_HEAL},
      {"🔥", "Burn", NONE, BURN},
      {"☠️", "Poison", NONE, POISON},
      {"🩸", "Bleeding", NONE, BLEED},
      {"🚫", "Disarm", NONE, DISARM},
      {"💗", "Regeneration", HEAL_OVER_TIME, NONE},
      {"👤", "Thrill", DEADPOOL_NINJA_SOUL, NONE},
      {"😤", "Frenzy", RUBEUS_FRENZY, NONE},
      {"🗡️", "Blades", MIST_BLADE, NONE},
      {"🪷", "Grace", SERAPHINA_HOLY_WATER, NONE},
      {"🧪", "Broken flask", NONE, SOPHIA_AMPLIFY_DAMAGE},
      {"🌙", "Marked by the moon", NONE, HEIRANI_PUNISH},
  };
  const auto found =
      std::ranges::find_if(kSigns, [type](const Sign& sign) { return type == sign.good || type == sign.bad; });
  return found == std::end(kSigns) ? nullptr : found;
}

// In the place of those for whom there is no room: he is told of them when he taps the unit.
constexpr IconStatusTypeTB kMore = IconStatusTypeTB::NONE;

// Ten icons in a room for eight: seven stay, and the eighth cell counts 3, the two without room
// and the one whose cell it took. The count is thus 2 or more. The room must be at least 1, or
// room - 1 wraps around.
void KeepWhatFits(std::vector<IconStatusTB>& icons, std::size_t room) {
  if (icons.size() <= room) return;
  const int more = int(icons.size() - room) + 1;
  icons.resize(room - 1);
  icons.push_back({kMore, more});
}

std::string SpriteOf(IconStatusTypeTB type) {
  // Asked before the table, where NONE would find a row and pass for an ordinary sign.
  if (type == kMore) return "ui/status?color=mist&g=💬";
  const Sign* sign = FindSign(type);
  return sign ? Format("ui/status?color={0}&g={1}", type == sign->good ? "moss" : "ember", sign->glyph) : "";
}

// What holds a unit back shows around it, without an icon.
struct Hold {
  CrowdControlType type;
  const char* name;
};
// Describe lists them in this order. DISARM is absent because it has an icon and is told of with
// the icons.
constexpr Hold kHolds[] = {{CrowdControlType::STUN, "Stun"},
                           {CrowdControlType::FREEZE, "Freeze"},
                           {CrowdControlType::PARALYZE, "Paralysis"},
                           {CrowdControlType::SILENT, "Silence"},
                           {CrowdControlType::PETRIFY, "Petrification"}};

// Where the name leaves a newcomer guessing.
std::string MeaningOf(IconStatusTypeTB type) {
  switch (type) {
    case IconStatusTypeTB::BURN:
    case IconStatusTypeTB::POISON:
    case IconStatusTypeTB::BLEED: return Localize("loses HP every turn");
    case IconStatusTypeTB::HEAL_OVER_TIME: return Localize("regains HP every turn");
    case IconStatusTypeTB::DISARM: return Localize("can only use the ultimate");
    default: return "";
  }
}

// Fits the kinds in kHolds only: whatever is not SILENT is said to stop the unit altogether.
std::string MeaningOf(CrowdControlType type) {
  return type == CrowdControlType::SILENT ? Localize("can't use the ultimate") : Localize("can't act");
}

// Starts with the line break, so that callers can simply append it. The colour covers the text but
// not the meaning in brackets.
std::string Told(const std::string& text, const std::string& meaning, bool isGood) {
  const std::string told = Format("\n<color={0}>{1}</color>", isGood ? "green" : "red", text);
  return meaning.empty() ? told : told + Format(" ({0})", meaning);
}

// A stat's sign says whether it is raised or lowered.
std::string Told(const IconStatusTB& icon) {
  const Sign* sign = FindSign(icon.type);
  if (!sign) return "";
  const bool isGood = icon.type == sign->good;
  // Rests on the order of the enum: whatever lies from BUFF_ACCURACY up to, but not including,
  // DISARM is worded as a stat. A new type placed in between gets a plus or minus too.
  const bool isStat = icon.type >= IconStatusTypeTB::BUFF_ACCURACY && icon.type < IconStatusTypeTB::DISARM;
  const bool isMany = icon.stacks > 1;
  if (isStat)  // "x2" would read as doubled
    return Told((isGood ? "+" : "−") + Localize(sign->name), isMany ? Localize("{0} times", icon.stacks) : "", isGood);
  // Three stacks of burn read "Burn x3 (loses HP every turn)", while two of a raised attack took
  // the branch above: "+Attack (2 times)".
  return Told(Localize(sign->name) + (isMany ? Format(" x{0}", icon.stacks) : ""), MeaningOf(icon.type), isGood);
}
}  // namespace

void StatusBarTB::Init(const BaseUnitTB& unit) {
  hp->color = unit.isTeamA ? "moss" : "ember";
  level->text = Format("{0}", unit.battleData.level);
  level->color = Color::Named(GameData::staticData.units->GetQualityData(unit.battleData.quality).color + "+45");
  level->object.SetShown(!unit.isBigBoss);
  const FactionData* data = GameData::staticData.factions->Find(unit.factionType);
  // The pointer serves as the condition: a unit whose faction is not found shows no badge.
  faction->object.SetShown(data);
  if (data) faction->sprite = data->Icon();
  if (!unit.IsFrontline() && !unit.isBigBoss) PutIconsBeside(unit.isTeamA);
}

// In the back row another's feet are above the bar, but nobody stands between a unit and the screen's edge.
void StatusBarTB::PutIconsBeside(bool isLeft) {
  constexpr float kAway = 78;
  roomForIcons = 5;
  Grid& grid = effects->object.Get<Grid>();
  grid.columns = 1;
  grid.gap.y = 5;
  grid.anchor = {0, 1};
  effects->object.position = {isLeft ? -kAway : kAway, 16};
  // UnitFigureTB::TellOnTap takes an x other than 0 as the sign that the icons stand apart and
  // need a tap area of their own.
  object.Part("aboutEffects").position.x = effects->object.position.x;
  Object& about = object.Part("about");  // only the bar
  about.Get<Area>().size.y = 38;
  about.position.y = 0;
}

std::string StatusBarTB::Describe(const BaseUnitTB& unit) {
  // Without hero data the unit goes by the guild boss's name.
  const std::string& name = unit.heroData ? unit.heroData->heroName : GameData::staticData.guildBoss->heroName;
  // Rounded up, so that a unit with 0.3 HP left reads 1 and not 0.
  const std::string health = Format("{0:n0}/{1:n0}", std::ceil(unit.hp), std::ceil(unit.stats.maxHpTB));
  std::string text = Localize(name) + "\n" + Localize("HP {0}", health) + "\n" +
                     Localize("Ultimate {0}", ToStringRate(unit.EnergyPercent()));
  for (const auto& [type, hold] : kHolds)
    if (unit.ccController.Has(type)) text += Told(Localize(hold), MeaningOf(type), false);
  for (const IconStatusTB& icon : unit.GetStatusIcons()) text += Told(icon);
  return text;
}

void StatusBarTB::Load(const BaseUnitTB& unit) {
  constexpr float kLostInSecond = .8f;
  hp->value = unit.HpPercent();
  // The lost part trails behind: after a drop from 1 to 0.2 it takes a second to catch up. Healing
  // lifts it at once, as it may not lie below the value, which therefore has to be set first.
  hp->lost = std::max(hp->value, hp->lost - kLostInSecond * Time::frame);
  mp->value = unit.EnergyPercent();
  highlightFullEnergy->SetShown(mp->value >= 1);
  std::vector<IconStatusTB> now = unit.GetStatusIcons();
  // Cut before the comparison, because the kept list is the cut one; an uncut list that is too
  // long would differ from it each time.
  KeepWhatFits(now, roomForIcons);
  if (now == icons) return;
  icons = std::move(now);
  effects->Show<Image>(icons, [](Image& cell, const IconStatusTB& icon) {
    cell.sprite = SpriteOf(icon.type);
    // A single stack leaves the count blank. The text is set either way, as a cell may still hold
    // an earlier icon's number.
    cell.object.Part("count").Get<Text>().text = icon.stacks > 1 ? Format("{0}", icon.stacks) : "";
  });
}
