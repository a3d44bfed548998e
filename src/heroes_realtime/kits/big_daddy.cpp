// Boulder takes a firm stand and strikes several enemies with each shot. Every kill makes him better at something.
#include "heroes_realtime/base/hero_effects.h"
#include "heroes_realtime/hero_kit.h"

struct AS_BigDaddyUltimate : BaseActiveSkillData {
  float duration = 0;
  int quantityEnemy = 0;  // struck by each shot
  float multiDamage = 0;  // on top of his attack
  FIELDS_OF(BaseActiveSkillData, duration, quantityEnemy, multiDamage)
};
struct PS_BigDaddyIncreaseStats : BaseSkillData {};
RECORDS(BigDaddy, AS_BigDaddyUltimate, PS_BigDaddyIncreaseStats)

namespace {
class HeroBigDaddy : public BaseHero {
public:
  FIELDS_OF(BaseHero, gunfire)

private:
  static constexpr float kReachAroundTarget = 4;

  KitSkill<AS_BigDaddyUltimate> stand{*this};
  KitSkill<PS_BigDaddyIncreaseStats> growth{*this};
  Ref<Object> gunfire;  // rattles from his first shot until he rests

  void OnFrame() override {
    BaseHero::OnFrame();
    if (!target || Time::frame <= 0) return gunfire->Hide();
    if (IsRaging()) FaceTo(target->GetCenterBodyPoint(), {10, 30, 60, 75});
  }
  void OnDisable() override { gunfire->Hide(); }  // the battle is over, or held

  void CastSkill() override { Rage(stand.Modifiers(), stand->duration, "sfx_rage"); }

  void ReleaseNormalAttack() override {
    gunfire->Show();
    if (!IsRaging()) return BaseHero::ReleaseNormalAttack();
    AttackData attack = SkillAttack(stand, 1);
    attack.initialDamage = stand->multiDamage;
    attack.critType = AttackCritType::Critable;
    Enemies struck = EnemiesWithin(target->GetCenterBodyPoint(), kReachAroundTarget);
    std::stable_sort(struck.begin(), struck.end(), [this](const Ref<BaseUnit>& one, const Ref<BaseUnit>& other) {
      return DistanceTo(*one) < DistanceTo(*other);
    });
    struck.resize(std::min(struck.size(), std::size_t(stand->quantityEnemy)));
    for (const Ref<BaseUnit>& enemy : struck) ShowSmokeLine(puppet->PartTip(weapon), enemy->GetCenterBodyPoint());
    HitAll(struck, attack, "effects/hit");
  }
  float DistanceTo(const BaseUnit& enemy) const { return (enemy.GetCenterBodyPoint() - GetCenterBodyPoint()).Length(); }
  void OnOwnKill(const ProcessedAttackData&) override {
    if (!growth) return;
    const std::vector<StatsAdjustmentData>& buffs = growth.Effects().buffs;
    buffController->TakeBuffs({buffs[std::size_t(chance.Index(int(buffs.size())))]});
  }
};
COMPONENT(HeroBigDaddy)
}  // namespace
