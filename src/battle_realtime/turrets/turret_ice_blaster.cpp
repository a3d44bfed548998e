// The ice blaster's shots hurt and slow all around their target and may freeze them; who is frozen and weak may
// shatter. Its blizzard drops ice on everybody on the field.
#include "battle_realtime/combat/areas.h"
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/turrets/base_turret.h"
#include "core/camera_controller.h"
#include "core/facing.h"

struct AS_Blizzard : BaseActiveSkillData {
  float damageMultiply = 0;  // of what its attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct PS_IceSplash : BaseSkillData {
  float radius = 0;
  float damageMultiply = 0;  // of the hit
  FIELDS_OF(BaseSkillData, radius, damageMultiply)
};
struct PS_FreezeShot : BaseSkillData {
  float rateFreezeKill = 0;
  FIELDS_OF(BaseSkillData, rateFreezeKill)
};
RECORDS(IceBlaster, AS_Blizzard, PS_IceSplash, PS_FreezeShot)

namespace {
constexpr float kFallSeconds = 1;
constexpr Vec2 kCloud{-10, 10};  // from the screen's upper left corner
constexpr float kWeak = .4f;     // with so much of its HP left, a frozen one may shatter

class TurretIceBlaster : public BaseTurret {
public:
  FIELDS_OF(BaseTurret, blizzardBullet, sfxBlizzard, sfxBlizzardExplosion)

private:
  std::string blizzardBullet;  // a model
  std::string sfxBlizzard, sfxBlizzardExplosion;
  KitSkill<AS_Blizzard> blizzard{*this};
  KitSkill<PS_IceSplash> iceSplash{*this};
  KitSkill<PS_FreezeShot> freezeShot{*this};

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (iceSplash && hit.type == DamageType::NORMAL_ATTACK) Chill(hit);
    if (freezeShot) Shatter(*hit.victim);
  }

  void Chill(const ProcessedAttackData& hit) {
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(hit.victim->GetCenterBodyPoint(), iceSplash->radius)) {
      if (freezeShot) enemy->ccController->TakeCC(freezeShot.Effects().crowdControl);
      enemy->debuffController->TakeDebuffs(iceSplash.Effects().debuffs);
    }
    Splash(*hit.victim, iceSplash->radius, hit.damage * iceSplash->damageMultiply);
  }

  void Shatter(BaseUnit& victim) {
    if (victim.IsDead() || !victim.ccController->IsFreeze() || victim.HpPercent() > kWeak) return;
    if (!chance.Roll(freezeShot->rateFreezeKill)) return;
    EffectController::Instance()->SpawnFx("effects/shatter", victim.SeenMiddle());
    PlaySfx(sfxBlizzardExplosion);
    victim.Die();
  }

  // ---- blizzard
  void UseActiveSkill(Vec2) override {
    const Enemies enemies = GameController::Instance()->GetEnemies();
    if (enemies.empty()) return;
    PlaySfx(sfxBlizzard);
    const Ref<BaseEffect> storm = EffectController::Instance()->SpawnFx("effects/blizzard", View::camera);
    const Vec2 cloud = Vec2{View::Left(), View::Top()} + kCloud;
    for (const Ref<BaseUnit>& enemy : enemies) {
      const Vec2 place = enemy->object.World();
      Object& ice = Fly(cloud, place, 0, blizzardBullet, kFallSeconds, [this, enemy] {
        if (enemy && enemy->object.Shown()) Land(*enemy);
      });
      ice.angle = AngleFromUp(place - cloud);
    }
    After(kFallSeconds, [storm] {
      CameraController::Instance()->AddShake(CameraShakeType::Heavy);
      storm->End();
    });
  }

  // It freezes first, so what does more damage to frozen ones already counts.
  void Land(BaseUnit& enemy) {
    PlaySfx(sfxBlizzardExplosion);
    EffectController::Instance()->SpawnFx("effects/ice", enemy.SeenMiddle());
    enemy.TakeAttack(SkillAttack(blizzard, blizzard->damageMultiply * stats.attackPerSecond));
  }
};
COMPONENT(TurretIceBlaster)
}  // namespace
