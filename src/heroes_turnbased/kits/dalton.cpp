// Dalton's grenade hurts a random enemy and all who stand beside him. Only the agile ones are stunned.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_DaltonTB_0 : UltimateTB {
  float multiDamge = 0, chance = 0;
  int duration = 0;
  FIELDS_OF(UltimateTB, multiDamge, chance, duration)
};
struct SK_DaltonTB_1 : BaseSkillData {
  float chance = 0;
  int duration = 0;
  FIELDS_OF(BaseSkillData, chance, duration)
};
RECORDS(DaltonTB, SK_DaltonTB_0, SK_DaltonTB_1)

namespace {
class HeroDaltonTB : public BaseHeroTB {
  static constexpr float timeMoveBomb = 1, highBomb = 2;
  // The row is the place of the one aimed at, the numbers are the places beside it. A grenade at
  // place 3 also reaches 2 and 4.
  static constexpr int kNeighbours[6][2] = {{1, 2}, {0, 4}, {0, 3}, {2, 4}, {3, 5}, {1, 4}};  // by place

  KitSkillTB<SK_DaltonTB_0> skillDataUltimate{*this};
  KitSkillTB<SK_DaltonTB_1> skillDataStun{*this};

  UnitsTB GetActiveSkillTargets() override { return RandomEnemies(1); }

  // Leaves out the aimed enemy himself, and a place where nobody stands adds nothing. The
  // slotIndex must be from 0 to 5, as it picks a row unchecked.
  UnitsTB GetlistTargets(const BaseUnitTB& aimed) const {
    UnitsTB neighbours;
    for (const int place : kNeighbours[aimed.slotIndex])
      for (const Ref<BaseUnitTB>& enemy : Enemies())
        if (enemy->slotIndex == place) neighbours.push_back(enemy);
    return neighbours;
  }

  Routine CastSkill() override {
    // Needs at least one target, since front() of an empty list is undefined.
    const Ref<BaseUnitTB> aimed = skillTargets.front();
    // Settled before the grenade flies, so the victims are those who stood there at the throw.
    UnitsTB victims = GetlistTargets(*aimed);
    victims.push_back(aimed);
    co_await Shoot({aimed}, timeMoveBomb, highBomb);
    aimed->figure->SpawnImpact("effects/explosion");
    for (const Ref<BaseUnitTB>& victim : victims) {
      // A fresh attack for each victim, so that the stun meant for an agile one doesn't pass to
      // the next.
      AttackDataTB blast = Ultimate({.damageMultiply = skillDataUltimate->multiDamge});
      if (victim->attributeType == AttributeType::AGILITY)
        blast.crowdControl = {Control(CrowdControlType::STUN, skillDataUltimate->duration, skillDataUltimate->chance)};
      victim->TakeAttack(blast);
    }
    PlayImpact();
    co_await Seconds(.2f);
  }

  // Unlike the grenade, a normal attack may stun a target of any attribute.
  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataStun)
      attack.crowdControl = {Control(CrowdControlType::STUN, skillDataStun->duration, skillDataStun->chance)};
    return attack;
  }
};
COMPONENT(HeroDaltonTB)
}  // namespace
