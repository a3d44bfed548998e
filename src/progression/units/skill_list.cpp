#include "progression/units/skill_list.h"

#include <algorithm>

#include "core/localize_manager.h"
#include "core/named_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/ping_pong_scale.h"
#include "data/units/static_unit_data.h"

COMPONENT(SkillRow)

namespace {
// Of what an earlier text has told, and this level's own doesn't tell.
bool ChangesMoreThanItSays(const SkillLevels& skill, int level) {
  const std::set<std::string> said = NumbersNamedIn(skill.At(level).text);
  const auto number = [&](const std::string& name, int at) {
    return skill.At(at).Numbers().PutInto("{" + name + "%}");
  };
  for (int earlier = 1; earlier < level; ++earlier)
    for (const std::string& name : NumbersNamedIn(skill.At(earlier).text))
      if (!said.contains(name) && number(name, level) != number(name, level - 1)) return true;
  return false;
}

template <class IsOpen>
Quality FirstGrade(IsOpen isOpen) {
  Quality grade = Quality::COMMON;
  while (grade < Quality::MYTHIC && !isOpen(grade)) grade = Quality(int(grade) + 1);
  return grade;
}

Quality GradeFor(int index) {
  return FirstGrade(
      [=](Quality grade) { return SkillUtils::GetSkillLevel(index, StaticValue::MAX_LEVEL_UPGRADE_TEAM, grade) > 0; });
}

std::string PlainGrade(Quality grade) { return GameData::staticData.units->GetQualityData(grade).GetQualityName(); }

std::string FromLevel(int index, int skillLevel) {  // and, where that isn't the first, from which grade
  const std::string from = Localize("From level {0}", SkillUtils::GetLevelUnlock(index, skillLevel));
  const Quality grade = GradeFor(index);
  return skillLevel > 1 || grade == Quality::COMMON ? from : from + "\n" + Localize("From {0}", PlainGrade(grade));
}

std::string AllLevels(const SkillLevels& skill, int index) {
  std::string text;
  for (int level = 1; level <= SkillLevels::COUNT; ++level)
    text += Format("{0}<color=gold>{1}</color>\n{2}", level > 1 ? "\n" : "", FromLevel(index, level),
                   ChangesMoreThanItSays(skill, level) ? skill.TextAt(level) : skill.At(level).GetDescription());
  return text;
}

std::string HowToCast(const std::string& cost, float cooldown) {
  return Localize("Active: cast it in battle with its button. It costs {0} MP and is ready again after {1} s.", cost,
                  cooldown) +
         "\n";
}

// Only what is still missing: who reads of one thing alone would pay for it, and still not have the skill.
std::string WhenItComes(int index, int level, Quality quality) {
  const int from = SkillUtils::GetLevelUnlock(index, 1);
  if (quality >= GradeFor(index)) return Localize("From level {0}", from);
  const std::string grade = PlainGrade(GradeFor(index));
  return level >= from ? Localize("From {0}", grade) : Localize("From {0} + Lv. {1}", grade, from);
}

std::string WhenItComesTB(int index) {
  return Localize("From {0}",
                  PlainGrade(FirstGrade([=](Quality grade) { return SkillUtils::GetSkillLevelTB(index, grade) > 0; })));
}
}  // namespace

std::vector<ShownSkill> ShownSkills(const BaseUnitData& unit, int level, Quality quality, const Stats& stats) {
  std::vector<ShownSkill> shown;
  for (int index = 0; index < int(unit.skills.size()); ++index) {
    const SkillLevels& skill = unit.skills[std::size_t(index)];
    const int skillLevel = SkillUtils::GetSkillLevel(index, level, quality);
    const auto* active = dynamic_cast<const BaseActiveSkillData*>(&skill.At(std::max(skillLevel, 1)));
    const std::string cost = active ? Format("{0:n0}", int(std::nearbyint(active->GetMpConsume(level, stats)))) : "";
    shown.push_back({
        .icon = skill.At(1).icon,
        .name = Localize(skill.At(1).skillName),
        .text = skill.TextAt(std::max(skillLevel, 1)),
        .level = skillLevel > 0 ? Localize("Lv. {0}", skillLevel) : WhenItComes(index, level, quality),
        .cost = cost,
        .details =
            (active ? HowToCast(cost, std::round(active->GetCooldown(stats) * 10) / 10) : "") + AllLevels(skill, index),
        .isLocked = skillLevel == 0,
    });
  }
  return shown;
}

std::vector<ShownSkill> ShownSkillsTB(const HeroData& hero, Quality quality) {
  std::vector<ShownSkill> shown;
  for (int index = 0; index < int(hero.turnBasedSkills.size()); ++index) {
    const BaseSkillData& skill = hero.turnBasedSkills[std::size_t(index)].At(1);
    const bool isLocked = SkillUtils::GetSkillLevelTB(index, quality) == 0;
    const std::string kind = index == 0 ? Localize("Ultimate") : Localize("Passive");
    shown.push_back(
        {.icon = skill.icon,
         .name = Localize(skill.skillName),
         .text = skill.GetDescription(),
         .level = isLocked ? WhenItComesTB(index) : kind,
         .details = Localize(index == 0 ? "Ultimate: it is cast by itself as soon as the hero's energy is full."
                                        : "Passive: it works by itself in every turn-based battle."),
         .isLocked = isLocked});
  }
  return shown;
}

void ShowSkills(Cells& rows, const std::vector<ShownSkill>& skills) { rows.Show<SkillRow>(skills); }

void SkillRow::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    if (!details.empty()) UIManager::Instance()->ShowTooltips(details);
  });
}

void SkillRow::Load(const ShownSkill& shown) {
  const bool hasRisen = textName->text == shown.name && textLevel->text != shown.level && !shown.isLocked;
  icon->sprite = shown.icon;
  cost->text = shown.cost;
  textName->text = shown.name;
  textLevel->text = shown.level;
  textAbout->text = shown.text;
  details = shown.details;
  object.Get<Group>().isGrey = shown.isLocked;
  if (!hasRisen) return;
  risen->Play();
  textLevel->object.Get<PingPongScale>().PlayAnimation();
}
