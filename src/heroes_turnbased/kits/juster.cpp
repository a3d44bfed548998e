// Juster calls a bomber, whose bombs may silence. His own shots may paralyse.
#include "engine/draw/view.h"
#include "heroes_turnbased/hero_kit_tb.h"

// Runs a hero whose ultimate flies a plane in two legs, from outside his own edge to the enemies'
// centre and then out past the far edge, with the bombs dropping as the second leg begins.
// CastSkill draws the targets, waits for the fall and strikes them all in one go, with the silence
// carried inside the attack. Normal shots go through the base class, and the passive only adds to
// the attack data it builds.
struct SK_JusterActiveTB : UltimateTB {
  float rateSilent = 0;
  int durationSilent = 0;
  FIELDS_OF(UltimateTB, rateSilent, durationSilent)
};
struct SK_JusterPassiveTB_1 : BaseSkillData {
  float rateParalyze = 0;
  int durationDebuff = 0;
  FIELDS_OF(BaseSkillData, rateParalyze, durationDebuff)
};
RECORDS(JusterTB, SK_JusterActiveTB, SK_JusterPassiveTB_1)

namespace {
class HeroJusterTB : public BaseHeroTB {
  KitSkillTB<SK_JusterActiveTB> skillDataUltimate{*this};
  KitSkillTB<SK_JusterPassiveTB_1> skillDataNormalShot{*this};

  // CastSkill draws its own targets once the plane has arrived, so it doesn't rely on a list
  // chosen beforehand.
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    // With a half width of 10 and a Side() of 1 the plane enters at x = -14 and leaves at x = 14;
    // a Side() of -1 mirrors the flight.
    const float outside = Side() * (View::kHalfWidth + 4), height = mode->map->Centre(true).y;
    FlyPlane({-outside, height}, EnemyCentre(), .5f);
    // Matches the length of the first leg, so the second starts just where the first ends.
    co_await Seconds(.5f);
    FlyPlane(EnemyCentre(), {outside, height}, .3f);
    skillTargets = RandomEnemies(skillDataUltimate->targets);
    co_await Drop(skillTargets, .5f);
    StrikeAll(skillTargets,
              Ultimate({.damageMultiply = skillDataUltimate->damageMultiply,
                        .crowdControl = {Control(CrowdControlType::SILENT, skillDataUltimate->durationSilent,
                                                 skillDataUltimate->rateSilent)}}));
    PlayImpact(CameraShakeType::Medium);
  }

  // Each turns towards where it flies, so the shadow is a thing of its own.
  void FlyPlane(Vec2 from, Vec2 to, float seconds) {
    // Added to both ends, so the shadow flies parallel to the plane: from (0, 5) it starts at
    // (-0.3, 3.8).
    constexpr Vec2 kShadow{-.3f, -1.2f};
    figure->Throw("models/duel/plane_shadow", from + kShadow, to + kShadow, seconds);
    figure->Throw("models/duel/plane", from, to, seconds);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (skillDataNormalShot)
      attack.crowdControl = {
          Control(CrowdControlType::PARALYZE, skillDataNormalShot->durationDebuff, skillDataNormalShot->rateParalyze)};
    return attack;
  }
};
COMPONENT(HeroJusterTB)
}  // namespace
