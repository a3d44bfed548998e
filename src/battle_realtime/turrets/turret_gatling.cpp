// The gatling shoots with up to four barrels at once, and its bullets may burst where they hit. With its skill it
// sweeps the direction in which the player points: nobody else can turn it until that is over.
#include "battle_realtime/turrets/base_turret.h"

struct AS_GatlingMassFire : BaseActiveSkillData {
  int numberBullet = 0;          // side by side
  float duration = 0;            // seconds
  float damageMultiply = 0.35f;  // of each bullet
  float bulletSpeedMultiply = 2;
  FIELDS_OF(BaseActiveSkillData, numberBullet, duration, damageMultiply, bulletSpeedMultiply)
};
struct PS_IncreaseBullet : BaseSkillData {};  // its table raises INCREASE_BULLET
struct PS_SplitBullet : BaseSkillData {
  float rate = 0;
  float damageMultiply = 0;  // of each part, as a share of the bullet's
  FIELDS_OF(BaseSkillData, rate, damageMultiply)
};
RECORDS(Gatling, AS_GatlingMassFire, PS_IncreaseBullet, PS_SplitBullet)

namespace {
constexpr float kDamageOfBullet[] = {1, .65f, .6f, .55f};  // by how many barrels shoot
constexpr float kBetweenBarrels = .17f;                    // world units
constexpr float kMassFireSpeed = 1.5f;                     // as fast as it shoots else

class BulletGatling : public BaseBullet {
public:
  FIELDS_OF(BaseBullet, splinter)
  float splitRate = 0, splitDamageMultiply = 0;

private:
  std::string splinter;  // a model

  void Hit(BaseUnit& victim) override {
    BaseBullet::Hit(victim);
    if (!chance.Roll(splitRate)) return;
    AttackData part = attack;
    part.damageMultiply *= splitDamageMultiply;
    for (const float side : {-90.f, 0.f, 90.f}) {
      const float angle = object.angle + side + chance.Range(-45, 45);
      Fire(splinter, {.from = victim.GetCenterBodyPoint(),
                      .angle = angle,
                      .attack = part,
                      .isPiercing = true,
                      .startUnit = victim});
    }
  }
};
COMPONENT(BulletGatling)

class TurretGatling : public BaseTurret {
public:
  FIELDS_OF(BaseTurret, skillBullet, fxSkill)

private:
  std::string skillBullet;  // a model
  Ref<Object> fxSkill;
  KitSkill<AS_GatlingMassFire> massFire{*this};
  KitSkill<PS_SplitBullet> splitBullet{*this};
  bool isMassFire = false;
  RoutineId massFiring = 0;

  void BeginAttack() override {  // its shots don't wait for a clip
    clips->Play("recoil");
    ReleaseNormalAttack();
  }

  void ReleaseNormalAttack() override {
    const int bullets = std::clamp(1 + int(stats.increaseBullet), 1, int(std::size(kDamageOfBullet)));
    const AttackData attack = GetNormalAttackData(kDamageOfBullet[bullets - 1]);
    const float angle = puppet->aim.value_or(0);
    for (int barrel = 0; barrel < bullets; ++barrel) {
      const Vec2 aside{(float(barrel) - float(bullets - 1) / 2) * kBetweenBarrels, 0};
      const Vec2 muzzle = puppet->PartTip(weapon) + aside.Turned(angle);
      auto& shot =
          BaseBullet::Fire(bullet, {.from = muzzle, .angle = angle, .attack = attack}).object.Get<BulletGatling>();
      shot.splitRate = splitBullet ? splitBullet->rate : 0;
      shot.splitDamageMultiply = splitBullet ? splitBullet->damageMultiply : 0;
    }
    ShowShot();
  }

  // ---- mass fire
  bool IsUsingSkill() const override { return isMassFire; }
  void UseActiveSkill(Vec2 point) override {
    Stop(massFiring);
    massFiring = Start(MassFire(point));
  }

  Routine MassFire(Vec2 point) {
    SetMassFire(true);
    target = {};
    AimAt(point);
    const float interval = stats.AttackRate() / kMassFireSpeed;
    for (float fired = 0; fired < massFire->duration; fired += interval) {
      clips->Play("recoil");
      Shoot(GetNormalAttackData(massFire->damageMultiply), {.model = skillBullet,
                                                            .bullets = massFire->numberBullet,
                                                            .speedMultiply = massFire->bulletSpeedMultiply,
                                                            .isPiercing = true});
      co_await Seconds(interval);
    }
    SetMassFire(false);
    Rest();
  }
  void SetMassFire(bool isOn) {
    isMassFire = isOn;
    fxSkill->SetShown(isOn);
  }
};
COMPONENT(TurretGatling)
}  // namespace
