// Harrow throws an axe that mows through everybody on its way. He gets faster the longer he stays with one enemy.
#include "heroes_realtime/hero_kit.h"

struct AS_Kratos : BaseActiveSkillData {
  float intervalApplyDamage = .2f;
  float damageMultiply = .2f;  // each time: of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, intervalApplyDamage, damageMultiply)
};
struct PS_Kratos_1 : BaseSkillData {
  float ratePierce = 0;
  int axes = 1;
  FIELDS_OF(BaseSkillData, ratePierce, axes)
};
struct PS_Kratos_2 : BaseSkillData {
  int maxStack = 5;
  float buffSpeedPerStack = 0;
  float buffAttackWhenMaxStack = 0;
  float keptForNext = 0;  // share of the stacks that stay for another enemy
  FIELDS_OF(BaseSkillData, maxStack, buffSpeedPerStack, buffAttackWhenMaxStack, keptForNext)
};
RECORDS(Kratos, AS_Kratos, PS_Kratos_1, PS_Kratos_2)

namespace {
class HeroKratos : public BaseHero {
  static constexpr float kAxeSpeed = 5, kAxeWay = 30, kBeyondEdge = 2;  // world units

  KitSkill<AS_Kratos> axe{*this};
  KitSkill<PS_Kratos_1> sharpAxes{*this};
  KitSkill<PS_Kratos_2> persistence{*this};
  Focus focus;

  void CastSkill() override { Start(ThrowAxe()); }
  Routine ThrowAxe() {
    PlaySfx("sfx_whirl");
    const Vec2 from = puppet->PartTip(weapon);
    const Ref<BaseEffect> flying = EffectController::Instance()->SpawnFx("effects/whirling_axe", from);
    flying->object.scale = Vec2{1, 1} * axe->radius;
    MoveTo(flying->object, from + SkillHeading() * kAxeWay, kAxeWay / kAxeSpeed, {.ease = Ease::LINEAR});
    for (int hits = CountHits(kAxeWay / kAxeSpeed, axe->intervalApplyDamage);
         hits > 0 && IsNearScreen(flying->object.World(), kBeyondEdge); --hits) {
      HitAll(EnemiesWithin(flying->object.World(), axe->radius),
             SkillAttack(axe, axe->damageMultiply * stats.attackPerSecond), "effects/hit");
      co_await Seconds(axe->intervalApplyDamage);
    }
    flying->object.Hide();
  }
  void ReleaseNormalAttack() override {
    const Volley volley{.step = 10, .ratePierce = sharpAxes ? sharpAxes->ratePierce : 0};
    if (sharpAxes && sharpAxes->axes > 1)
      ShootThree(GetNormalAttackData(1), GetNormalAttackData(.3f), volley);
    else
      Shoot(GetNormalAttackData(1), volley);
    if (persistence && focus.Count(*target, persistence->maxStack, persistence->keptForNext)) ReloadStats();
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    if (focus.stacks == 0) return;
    AddModifier({StatsModifierType::ATTACK_SPEED, persistence->buffSpeedPerStack * float(focus.stacks)});
    if (focus.stacks == persistence->maxStack)
      AddModifier({StatsModifierType::ATTACK_PERCENT, persistence->buffAttackWhenMaxStack});
  }
};
COMPONENT(HeroKratos)
}  // namespace
