// Jake's shotgun is terrible close by and weak far away; every few shots one is much stronger. His slug freezes all on
// its way.
#include "heroes_realtime/hero_kit.h"

struct AS_ShotGun : BaseActiveSkillData {
  float damageMultiply = 0;  // of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct PS_IncreaseRangerAttack : BaseSkillData {
  int increaseNumberBullet = 0;  // pellets in all
  FIELDS_OF(BaseSkillData, increaseNumberBullet)
};
struct PS_StrengthenShot : BaseSkillData {
  int numberShotStrengthen = 0;  // ordinary shots between two strong ones
  float multiDamage = 2.5f;
  FIELDS_OF(BaseSkillData, numberShotStrengthen, multiDamage)
};
RECORDS(Jake, AS_ShotGun, PS_IncreaseRangerAttack, PS_StrengthenShot)

namespace {
// Flies as far as its shooter reaches. It hits only the first on its way, the harder the less it has flown.
class BulletJakeNormal : public BaseBullet {
protected:
  void Launch(const Shot& shot) override {
    BaseBullet::Launch(shot);
    muzzle = shot.from;
    start = attack.attacker->GetCenterBodyPoint();
    range = attack.attacker->stats.attackRange + kBeyondReach;
    hasHit = false;
  }
  void Move() override {
    BaseBullet::Move();
    if (Flown() <= 1) return;
    ShowSmokeLine(muzzle, object.World());
    object.Hide();
  }
  void OnEnter(Body& other) override {
    if (!std::exchange(hasHit, true)) BaseBullet::OnEnter(other);
  }
  void Hit(BaseUnit& victim) override {
    AttackData weakened = attack;
    weakened.damageMultiply *= Flown() < 1 / 3.f ? 1.3f : Flown() < .5f ? .967f : .633f;
    victim.TakeAttack(weakened);
  }

private:
  static constexpr float kBeyondReach = .4f;

  Vec2 muzzle, start;
  float range = 1;
  bool hasHit = false;

  float Flown() const { return (object.World() - start).Length() / range; }
};
COMPONENT(BulletJakeNormal)

class HeroJake : public BaseHero {
  static constexpr int kPellets = 3;
  static constexpr float kDamageOfPellet = .35f, kBetweenPellets = 8;  // degrees

  KitSkill<AS_ShotGun> slug{*this};
  KitSkill<PS_IncreaseRangerAttack> scatter{*this};
  KitSkill<PS_StrengthenShot> strongShot{*this};
  int ordinaryShots = 0;

  void CastSkill() override {
    PlaySfx("sfx_slug");
    CameraController::Instance()->AddShake(.3f, 3);
    Shoot(SkillAttack(slug, slug->damageMultiply * stats.attackPerSecond, slug->initialDamage),
          {.model = "models/battle/bullets/big_slug",
           .toward = skillDestination,
           .speedMultiply = 3,
           .isPiercing = true});
  }

  void ReleaseNormalAttack() override {
    const float strength = IsStrongShot() ? strongShot->multiDamage : 1;
    Shoot(GetNormalAttackData(strength * kDamageOfPellet),
          {.bullets = scatter ? scatter->increaseNumberBullet : kPellets,
           .step = kBetweenPellets,
           .isPiercing = true,
           .isCentred = false});
  }
  bool IsStrongShot() {
    if (!strongShot || ++ordinaryShots <= strongShot->numberShotStrengthen) return false;
    ordinaryShots = 0;
    return true;
  }
};
COMPONENT(HeroJake)
}  // namespace
