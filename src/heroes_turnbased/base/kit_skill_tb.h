// A skill and the signature item as their hero's kit uses them. Both are members of the kit, and found by their class.
//   KitSkillTB<SK_WukongTB_Passive_2> mending{*this};  if (mending) GetHeal(...);      none while it is locked
//   SignatureTB<SI_Wukong> signature{*this};           if (Perk(1)) target.LoseEnergy(signature->reduceEnergy);
#pragma once
#include "battle_turnbased/combat/base_unit_tb.h"
#include "data/game_data.h"
#include "data/skills/skill_data_tb.h"
#include "data/units/hero_data.h"
#include "data/units/signature_item_data.h"

template <class Class>
class KitSkillTB {
public:
  explicit KitSkillTB(const BaseUnitTB& hero) : hero(hero) {}
  explicit operator bool() const { return Data(); }
  const Class* operator->() const {
    if (!Data()) throw std::logic_error("the skill is locked");
    return Data();
  }

private:
  const BaseUnitTB& hero;
  mutable std::optional<const Class*> data;

  const Class* Data() const {
    if (data) return *data;
    data = nullptr;
    const std::vector<SkillLevels>& skills = hero.heroData->turnBasedSkills;
    for (std::size_t index = 0; index < skills.size(); ++index)
      if (const auto* skill = dynamic_cast<const Class*>(&skills[index].At(1)))
        data = SkillUtils::GetSkillLevelTB(int(index), hero.battleData.quality) > 0 ? skill : nullptr;
    return *data;
  }
};

template <class Class>
class SignatureTB {
public:
  explicit SignatureTB(const BaseUnitTB& hero) : hero(hero) {}
  const Class* operator->() const {
    if (!data) data = dynamic_cast<const Class*>(GameData::staticData.signatureItems->Find(hero.battleData.id));
    if (!data) throw std::logic_error("the hero has no such signature item");
    return data;
  }

private:
  const BaseUnitTB& hero;
  mutable const Class* data = nullptr;
};
