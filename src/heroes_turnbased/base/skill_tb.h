// A skill as its hero's kit uses it in turn-based battles.
//   SkillTB<SK_DaltonTB_0> bomb{*this};       a member of the kit; the table's skill is found by its class
//   if (mending) GetHeal(mending->share * stats.maxHpTB);          none while it is locked
//   TakeBuffs(bomb.Buffs());                  what its table lists, as given by this hero
#pragma once
#include "battle_turnbased/combat/attack_data_tb.h"
#include "data/skills/skill_data_tb.h"

class BaseHeroTB;

class AnySkillTB {
public:
  explicit operator bool() const { return Data(); }

  // Never of a locked one.
  std::vector<CrowdControlDataTB> CrowdControl() const;
  std::vector<DamageOverTimeDataTB> DamageOverTime() const;
  std::vector<StatsAdjustmentDataTB> Buffs() const { return Adjustments(Data()->buffs); }
  std::vector<StatsAdjustmentDataTB> Debuffs() const { return Adjustments(Data()->debuffs); }
  std::vector<EffectOverTimeDataTB> EffectsOverTime() const;
  void PutOn(AttackDataTB& attack) const;  // all that hurts

protected:
  using Fits = bool (*)(const BaseSkillData&);
  AnySkillTB(BaseHeroTB& hero, Fits fits) : hero(hero), fits(fits) {}
  const BaseSkillData* Data() const;

private:
  BaseHeroTB& hero;  // whose member this is
  Fits fits;

  std::vector<StatsAdjustmentDataTB> Adjustments(const std::vector<SkillEffect<StatsModifierType>>& effects) const;
};

template <class Class>
class SkillTB : public AnySkillTB {
public:
  explicit SkillTB(BaseHeroTB& hero)
      : AnySkillTB(hero, [](const BaseSkillData& skill) { return dynamic_cast<const Class*>(&skill) != nullptr; }) {}
  const Class* operator->() const { return static_cast<const Class*>(Data()); }
};
