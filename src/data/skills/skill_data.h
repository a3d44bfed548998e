// What a skill does at one of its levels. A unit's table file lists its skills, the active one first. Where a list has
// three values, they are those of the levels 1 to 3:
//   { "class": "SK_Dalton_0", "skillName": "Grenade", "aim": "CIRCLE", "radius": [1.5, 1.8, 2.1], "damageMultiply": 3,
//     "text": "A grenade hits all within {radius} m for {damageMultiply%} of his damage per second." }
// A skill with numbers of its own is a class: a struct with FIELDS_OF(BaseSkillData, ...) and a line RECORDS(...).
#pragma once
#include <memory>

#include "core/ids/damage.h"
#include "core/ids/units.h"
#include "data/stats.h"
#include "engine/base/records.h"

// What a skill may leave on whom it hits, or give to whom it helps. With a chance of 0 it does not exist at that level.
template <class Type>
struct SkillEffect {
  Type type{};
  float value = 0;  // KNOCKBACK: how far; burns and the like: their damage each second, as a share of the unit's own;
                    // stats: what is added
  float duration = 0;  // seconds
  float chance = 1;
  int maxStacks = 1;
  FIELDS(type, value, duration, chance, maxStacks)
};

struct BaseSkillData : Record {
  int level = 1;  // 1 to 3
  std::string skillName;
  std::string icon;          // a sprite
  std::string text;          // in English, with {member} or {member%} for its values, {STUN.chance%} for its effects';
                             // none: its modifiers say all
  StatsModifiers modifiers;  // of its unit: a passive skill's always, an active one's while it works
  std::vector<SkillEffect<CrowdControlType>> crowdControl;
  std::vector<SkillEffect<DamageOverTimeType>> damageOverTime;
  std::vector<SkillEffect<StatsModifierType>> debuffs, buffs;

  virtual bool IsActiveSkill() const { return false; }
  virtual std::string GetDescription() const { return Describe(text); }  // in the player's language
  std::string Describe(const std::string& english) const;  // likewise any text, with its numbers at this level
  class NamedNumbers Numbers() const;                      // that its texts may name
  virtual void AddNumbers(NamedNumbers&) const {}          // ... beside its plain members

  FIELDS(skillName, icon, text, modifiers, crowdControl, damageOverTime, debuffs, buffs)
};

// How the player aims a skill: not at all, at a circle, at a height of the lane, or in a direction from the unit.
ENUM(SkillAim, NONE, CIRCLE, HEIGHT, DIRECTION)

// Cast by a button, for the castle's MP.
struct BaseActiveSkillData : BaseSkillData {
  float initialDamage = 0;  // on top of what the unit's attack gives, where its kit uses that
  float cooldown = 30;      // seconds
  float mpConsume = 30;
  float multiBonusMp = 5;
  SkillAim aim = SkillAim::NONE;
  float radius = 0;  // world units, of the aimed circle
  float height = 0;  // ... of the band that is hit at the aimed height

  bool IsActiveSkill() const override { return true; }
  float GetMpConsume(int unitLevel) const;  // units pay more as they grow
  float GetMpConsume(int unitLevel, const Stats& stats) const {
    return GetMpConsume(unitLevel) * (1 - stats.decreaseMpCost);
  }
  float GetCooldown(const Stats& stats) const { return cooldown * (1 - stats.decreaseCooldown); }

  FIELDS_OF(BaseSkillData, initialDamage, cooldown, mpConsume, multiBonusMp, aim, radius, height)
};

// A skill as a table has it.
class SkillLevels {
public:
  static constexpr int COUNT = 3;
  const BaseSkillData& At(int level) const { return *levels.at(std::size_t(level - 1)); }
  std::string TextAt(int level) const;  // all that is true there: what the skill does, and what levels have added

private:
  std::vector<std::shared_ptr<const BaseSkillData>> levels;
  friend struct TypeRules<SkillLevels>;
};
template <>
struct TypeRules<SkillLevels> {
  static void Read(const Json& from, SkillLevels& to);
  static void Write(Json&, const SkillLevels&) { throw std::logic_error("skills are only read"); }
};

// Skills by their index in a unit's list: 0 the active one, 1 and 2 the passive ones.
struct SkillUtils {
  static int GetLevelUnlock(int index, int skillLevel);                 // the unit's level at which it comes
  static int GetSkillLevel(int index, int unitLevel);                   // 0: still locked
  static int GetSkillLevel(int index, int unitLevel, Quality quality);  // ... also by how far the unit has evolved
  static int GetSkillLevelTB(int index, Quality quality);               // in turn-based battles: 0 or 1
  static StatsModifiers GetPassiveModifiers(const std::vector<SkillLevels>& skills, int unitLevel, Quality quality);
  static StatsModifiers GetPassiveModifiersTB(const std::vector<SkillLevels>& skills, Quality quality);
};
