/*
 * Loads skills by level, turns their numbers into text and works out which levels a unit has.
 * Reading a table gives each skill its levels in order; the text functions then fill the wording
 * with the values of the level asked for. SkillUtils derives a skill's level from its index and
 * the unit's level and quality, and the passive sums build on that, with 0 meaning locked.
 */
#include "data/skills/skill_data.h"

#include "core/localize_manager.h"
#include "core/named_numbers.h"

// Passive skills that are nothing but stats.
struct StatPassive : BaseSkillData {};
RECORDS(StatPassive, StatPassive)

float BaseActiveSkillData::GetMpConsume(int unitLevel) const {
  if (mpConsume <= 0) return 0;
  // The price rises with every ten unit levels from 20 on. At unit level 35 there are 3 - 1 = 2
  // steps, so a skill of level 2 with a cost of 30 and a bonus of 5 takes 30 + 7 * 2 = 44.
  const int steps = std::max(unitLevel / 10 - 1, 0);
  return mpConsume + std::trunc((multiBonusMp + float(level)) * float(steps));
}

void TypeRules<SkillLevels>::Read(const Json& from, SkillLevels& to) {
  for (std::unique_ptr<Record>& record : ReadRecordSteps(from, SkillLevels::COUNT)) {
    auto* skill = dynamic_cast<BaseSkillData*>(record.get());
    if (!skill) WrongJson("has a class that is no skill");
    skill->level = int(to.levels.size()) + 1;
    // The shared pointer in the list becomes the owner, so the record must let go, or the skill
    // would be deleted twice.
    record.release();
    to.levels.emplace_back(skill);
  }
}

// ---- texts
namespace {
template <class Type>
void AddEffects(const std::vector<SkillEffect<Type>>& effects, NamedNumbers& numbers) {
  for (const SkillEffect<Type>& effect : effects) {
    const std::string name = NameOf(effect.type);
    numbers.Add(name, std::abs(effect.value));  // "slows by 30%"
    numbers.Add(name + ".duration", effect.duration);
    numbers.Add(name + ".chance", effect.chance);
    numbers.Add(name + ".maxStacks", float(effect.maxStacks));
  }
}
}  // namespace

NamedNumbers BaseSkillData::Numbers() const {
  NamedNumbers numbers(level);
  if (!buffs.empty()) numbers.Add("duration", buffs.front().duration);  // unless the skill has one of its own
  Visit(numbers);
  AddNumbers(numbers);
  for (const StatsModifier& modifier : modifiers) numbers.Add(NameOf(modifier.type), modifier.value);
  AddEffects(crowdControl, numbers);
  AddEffects(damageOverTime, numbers);
  AddEffects(debuffs, numbers);
  AddEffects(buffs, numbers);
  return numbers;
}

std::string BaseSkillData::Describe(const std::string& english) const {
  if (english.empty()) return StatsUtils::GetText(modifiers);
  return Numbers().PutInto(Localize(english), ColorText::GREEN);
}

// ---- levels
// A level that only names numbers which stand there already tells of a change to them.
std::string SkillLevels::TextAt(int level) const {
  const BaseSkillData& now = At(level);
  // The wording is that of level 1, but the numbers are those of the level asked for.
  std::string text = now.Describe(At(1).text);
  std::set<std::string> told = NumbersNamedIn(At(1).text);
  for (int learned = 2; learned <= level; ++learned) {
    const std::string& added = At(learned).text;
    const std::set<std::string> names = NumbersNamedIn(added);
    // If level 1 names {radius}, a later text naming only {radius} is skipped, while one naming
    // {STUN.chance%} is added. A text without numbers is skipped only when it repeats the level
    // before.
    if (added == At(learned - 1).text || (!names.empty() && std::ranges::includes(told, names))) continue;
    text += (text.ends_with("。") ? "" : " ") + now.Describe(added);  // which brings its own room
    told.insert(names.begin(), names.end());
  }
  return text;
}

int SkillUtils::GetLevelUnlock(int index, int skillLevel) {
  constexpr int kUnlocks[][SkillLevels::COUNT] = {{1, 61, 141}, {41, 101, 161}, {81, 121, 181}};
  if (index < 0 || index >= int(std::size(kUnlocks))) return 1;
  return kUnlocks[index][skillLevel == 2 || skillLevel == 3 ? skillLevel - 1 : 0];
}

// Tries the highest level first. For index 0 and unit level 100, 141 is too much but 61 is
// reached, which gives 2.
int SkillUtils::GetSkillLevel(int index, int unitLevel) {
  int skillLevel = SkillLevels::COUNT;
  while (skillLevel > 0 && unitLevel < GetLevelUnlock(index, skillLevel)) --skillLevel;
  return skillLevel;
}

int SkillUtils::GetSkillLevel(int index, int unitLevel, Quality quality) {
  const bool isOpen =
      index == 0 || (index == 1 && quality >= Quality::RARE) || (index == 2 && quality >= Quality::LEGENDARY);
  return isOpen ? GetSkillLevel(index, unitLevel) : 0;
}

int SkillUtils::GetSkillLevelTB(int index, Quality quality) {
  constexpr Quality kNeeded[] = {Quality::COMMON, Quality::RARE, Quality::ELITE, Quality::LEGENDARY};
  // Quality alone decides here, and a fourth skill is possible, unlike in the rows of
  // GetLevelUnlock.
  return index >= 0 && index < int(std::size(kNeeded)) && quality >= kNeeded[index] ? 1 : 0;
}

StatsModifiers SkillUtils::GetPassiveModifiers(const std::vector<SkillLevels>& skills, int unitLevel, Quality quality) {
  StatsModifiers modifiers;
  for (int index = 0; index < int(skills.size()); ++index) {
    const int level = GetSkillLevel(index, unitLevel, quality);
    if (level == 0) continue;
    const BaseSkillData& skill = skills[std::size_t(index)].At(level);
    // An active skill's modifiers hold only while it works, so they stay out of the permanent sum.
    if (!skill.IsActiveSkill()) modifiers += skill.modifiers;
  }
  return modifiers;
}

StatsModifiers SkillUtils::GetPassiveModifiersTB(const std::vector<SkillLevels>& skills, Quality quality) {
  StatsModifiers modifiers;
  // Starts at 1 to pass over the active skill.
  for (int index = 1; index < int(skills.size()); ++index)
    if (GetSkillLevelTB(index, quality) > 0) modifiers += skills[std::size_t(index)].At(1).modifiers;
  return modifiers;
}
