// Dalton's grenade hurts a random enemy and all who stand beside him. Only the agile ones are stunned.
#include "heroes_turnbased/hero_kit_tb.h"

namespace {
constexpr float kFlightSeconds = .6f, kThrowHeight = 2;
constexpr std::array<std::array<int, 2>, 6> kNeighbours{{{1, 2}, {0, 4}, {0, 3}, {2, 4}, {3, 5}, {1, 4}}};  // by place

class HeroDaltonTB : public BaseHeroTB {
  SkillTB<UltimateTB> grenade{*this};

  // Whom it is thrown at comes last.
  UnitsTB GetActiveSkillTargets() const override {
    UnitsTB targets;
    for (const Ref<BaseUnitTB>& aimed : BaseHeroTB::GetActiveSkillTargets()) {
      for (const int place : kNeighbours.at(std::size_t(aimed->slotIndex)))
        for (const Ref<BaseUnitTB>& enemy : mode->GetAliveHeroes(!isTeamA))
          if (enemy->slotIndex == place) targets.push_back(enemy);
      targets.push_back(aimed);
    }
    return targets;
  }

  Routine CastSkill() override {
    const Vec2 place = skillTargets.back()->GetCenterBodyPoint();
    Throw("models/battle/bullets/grenade", Muzzle(), place, kFlightSeconds, kThrowHeight);
    co_await Seconds(kFlightSeconds);
    EffectController::Instance()->SpawnFx("effects/explosion_big", place);
    PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
    for (const Ref<BaseUnitTB>& victim : UnitsTB(skillTargets)) {
      AttackDataTB attack = SkillAttack(grenade, grenade->damageMultiply);
      if (victim->attributeType != AttributeType::AGILITY) attack.crowdControl.clear();
      victim->TakeAttack(attack);
    }
    co_await Seconds(.4f);
  }
};
COMPONENT(HeroDaltonTB)
}  // namespace
