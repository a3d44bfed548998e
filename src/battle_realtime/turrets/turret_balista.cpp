// The ballista shoots a fan of bolts, which may push back whom they hit. In its rage it is stronger and faster, and
// whoever falls by it explodes among the others.
#include "battle_realtime/combat/areas.h"
#include "battle_realtime/turrets/base_turret.h"

struct AS_FireRage : BaseActiveSkillData {
  float durationRage = 0;  // seconds
  FIELDS_OF(BaseActiveSkillData, durationRage)
};
struct PS_BalistaMultiArrow : BaseSkillData {
  int extraArrows = 0;
  FIELDS_OF(BaseSkillData, extraArrows)
};
struct PS_KnockBackShot : BaseSkillData {
  FIELDS_OF(BaseSkillData)
};
RECORDS(Balista, AS_FireRage, PS_BalistaMultiArrow, PS_KnockBackShot)

namespace {
constexpr float kDegreesApart = 5;
constexpr float kDamageOfBolt[] = {1, .65f, .6f};  // of one, of each of two, of each of more
constexpr float kBlastRadius = 1, kBlastDamage = .3f;

class TurretBalista : public BaseTurret {
public:
  FIELDS_OF(BaseTurret, burningBullet, sfxBurningArrow, sfxActiveRage, fxRage)

private:
  std::string burningBullet;  // a model
  std::string sfxBurningArrow, sfxActiveRage;
  Ref<Object> fxRage;
  KitSkill<AS_FireRage> fireRage{*this};
  KitSkill<PS_BalistaMultiArrow> multiArrow{*this};
  KitSkill<PS_KnockBackShot> knockBackShot{*this};
  bool isRage = false;

  void ReleaseNormalAttack() override {
    const int count = 1 + (multiArrow ? multiArrow->extraArrows : 0);
    const AttackData attack = GetNormalAttackData(kDamageOfBolt[std::min(count, 3) - 1]);
    for (int bolt = 0; bolt < count; ++bolt) {
      const float turn = (float(bolt) - float(count - 1) / 2) * kDegreesApart;
      Shoot(isRage ? burningBullet : bullet, {.angle = puppet->aim.value_or(0) + turn, .attack = attack});
    }
    PlaySfx(isRage ? sfxBurningArrow : sfxShot);
  }

  AttackData GetNormalAttackData(float damageMultiply) override {
    AttackData attack = BaseTurret::GetNormalAttackData(damageMultiply);
    if (knockBackShot) attack.listCrowdControlData = knockBackShot.Effects().crowdControl;
    if (isRage) attack.listDamageOverTimeData = fireRage.Effects().damageOverTime;
    return attack;
  }

  // ---- rage
  void UseActiveSkill(Vec2) override {
    if (isRage) return;
    SetRage(true);
    PlaySfx(sfxActiveRage);
    After(InHalfSeconds(fireRage->durationRage), [this] { SetRage(false); });
  }

  void SetRage(bool isOn) {
    isRage = isOn;
    fxRage->SetShown(isOn);
    ReloadStats();
  }
  void LoadDynamicModifiers() override {
    BaseTurret::LoadDynamicModifiers();
    if (isRage) modifiers += fireRage->modifiers;
  }

  void OnOwnKill(const ProcessedAttackData& kill) override {
    if (!isRage || kill.type == DamageType::SPLASH) return;
    AttackData blast = SkillAttack(fireRage, kBlastDamage);
    blast.type = DamageType::SPLASH;  // whom it kills does not explode again
    const Vec2 place = kill.victim->GetCenterBodyPoint();
    EffectController::Instance()->SpawnFxExplodeNormal(place);
    HitAll(EnemiesAround(*kill.victim, kBlastRadius), blast, "effects/burning_hit");
  }
};
COMPONENT(TurretBalista)
}  // namespace
