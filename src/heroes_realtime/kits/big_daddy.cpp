// BigDaddy takes a firm stand and strikes several enemies with each shot. Every kill makes him better at something.
#include "heroes_realtime/hero_kit.h"

struct AS_BigDaddyUltimate : BaseActiveSkillData {
  float duration = 0;
  int quantityEnemy = 0;     // struck by each shot
  float damageMultiply = 1;  // of an attack
  FIELDS_OF(BaseActiveSkillData, duration, quantityEnemy, damageMultiply)
};
struct PS_BigDaddyIncreaseStats : BaseSkillData {};
RECORDS(BigDaddy, AS_BigDaddyUltimate, PS_BigDaddyIncreaseStats)

namespace {
class HeroBigDaddy : public BaseHero {
  static constexpr float kReachAroundTarget = 4;

  KitSkill<AS_BigDaddyUltimate> stand{*this};
  KitSkill<PS_BigDaddyIncreaseStats> growth{*this};

  void CastSkill() override {
    PlaySfx("sfx_rage");
    Rage(stand, stand->duration);
  }

  void ReleaseNormalAttack() override {
    if (!IsRaging()) return BaseHero::ReleaseNormalAttack();
    AttackData attack = SkillAttack(stand, stand->damageMultiply);
    attack.critType = AttackCritType::Critable;
    Enemies struck = EnemiesWithin(target->GetCenterBodyPoint(), kReachAroundTarget);
    std::stable_sort(struck.begin(), struck.end(), [this](const Ref<BaseUnit>& one, const Ref<BaseUnit>& other) {
      return DistanceTo(*one) < DistanceTo(*other);
    });
    struck.resize(std::min(struck.size(), std::size_t(stand->quantityEnemy)));
    for (const Ref<BaseUnit>& enemy : struck) ShowTracer(*enemy);
    HitAll(struck, attack, "effects/hit");
    PlaySfx(sfxShot);
  }
  float DistanceTo(const BaseUnit& enemy) const { return (enemy.GetCenterBodyPoint() - GetCenterBodyPoint()).Length(); }
  void ShowTracer(const BaseUnit& enemy) {
    BaseEffect& tracer = EffectController::Instance()->SpawnFx("effects/tracer", object.World());
    tracer.object.Get<Line>().Join(puppet->PartTip(weapon), enemy.GetCenterBodyPoint());
  }

  void OnOwnKill(const ProcessedAttackData&) override {
    if (!growth) return;
    const std::vector<StatsAdjustmentData>& buffs = growth.Effects().buffs;
    buffController->TakeBuffs({buffs[std::size_t(chance.Index(int(buffs.size())))]});
  }
};
COMPONENT(HeroBigDaddy)
}  // namespace
