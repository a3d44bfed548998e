// A skill as its unit's kit uses it, at the level that the unit has reached.
//   KitSkill<SK_Dalton_1> headshot{*this};      a member of the kit; the table's skill is found by its class
//   if (headshot && chance.Roll(headshot->rate)) victim.Die();      none while it is locked
//   AttackData hit = SkillAttack(grenade, 3);   carries what the skill's table says that hits leave
#pragma once
#include "battle_realtime/combat/attack_data.h"
#include "data/skills/skill_data.h"

class BasePlayer;

// What a skill leaves or gives, with the unit that uses it. It is made at its first use in a battle and then stays as
// it is: so a burn is as strong as its unit was then, and equal ones count as equal.
struct SkillEffects {
  std::vector<CrowdControlData> crowdControl;
  std::vector<DamageOverTimeData> damageOverTime;
  std::vector<StatsAdjustmentData> debuffs, buffs;

  SkillEffects(const BaseSkillData& skill, BaseUnit& unit);
  void PutOn(AttackData& attack) const;
};

class AnyKitSkill {
public:
  explicit operator bool() const { return Data(); }
  const SkillEffects& Effects() const;  // never of a locked one
  const StatsModifiers& Modifiers() const { return Data()->modifiers; }
  bool IsActive() const { return Data()->IsActiveSkill(); }

protected:
  AnyKitSkill(BasePlayer& unit, bool (*isOfClass)(const BaseSkillData&)) : unit(unit), isOfClass(isOfClass) {}
  const BaseSkillData* Data() const;

private:
  BasePlayer& unit;  // whose member this is
  bool (*isOfClass)(const BaseSkillData&);
  mutable std::optional<const BaseSkillData*> data;
  mutable std::optional<SkillEffects> effects;
};

template <class Class>
class KitSkill : public AnyKitSkill {
public:
  explicit KitSkill(BasePlayer& unit)
      : AnyKitSkill(unit, [](const BaseSkillData& skill) { return dynamic_cast<const Class*>(&skill) != nullptr; }) {}
  const Class* operator->() const { return static_cast<const Class*>(Data()); }
};
