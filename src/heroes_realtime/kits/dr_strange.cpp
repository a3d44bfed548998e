// Ansel slows time for all enemies, while a circle in the middle of the field sends out rings of missiles.
#include "battle_realtime/bosses/world_boss.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "heroes_realtime/hero_kit.h"

// Casting slows the enemies through two time scales on the shared GameController and changes the
// attack scale of a world boss among them. One routine holds that state for the length of the
// skill, while a second one, started by it, fires rings of missiles from the camera's position.
// When the time is up the first routine stops the second and then resets the scales. Uses are
// counted per battle and limited.
struct AS_TimeStop : BaseActiveSkillData {
  float duration = 0;
  float intervalDealDamage = .4f;
  int numberMagicCircles = 0;         // missiles in a ring
  float damageMultiplyPerCircle = 2;  // of an attack
  float debuffSpeed = 0, debuffFireRate = 0;
  float scaleAttackBoss = .5f;  // the world boss is not slowed, but hits softer
  FIELDS_OF(BaseActiveSkillData, duration, intervalDealDamage, numberMagicCircles, damageMultiplyPerCircle, debuffSpeed,
            debuffFireRate, scaleAttackBoss)
};
RECORDS(DrStrange, AS_TimeStop)

namespace {
class HeroDrStrange : public BaseHero {
  static constexpr int LIMIT_USE_SKILL = 99;

  KitSkill<AS_TimeStop> timeStop{*this};
  int countUseSkill = 0;

  void Renew() override {
    BaseHero::Renew();
    countUseSkill = 0;
  }
  // Asking has a visible effect: a refusal shows a toast, so each further call after the limit
  // shows it again. The count itself changes in CastSkill, not here.
  bool IsAvailableSkill() const override {
    if (countUseSkill < LIMIT_USE_SKILL) return true;
    UIManager::Instance()->ShowToastMessage(Localize("Can only use this skill {0} times in battle", LIMIT_USE_SKILL),
                                            false);
    return false;
  }

  void CastSkill() override {
    ++countUseSkill;
    PlaySfx("sfx_time");
    Start(SlowTime());
  }

  Routine SlowTime() {
    const Ref<BaseEffect> circle = EffectController::Instance()->SpawnFx("effects/magic_circle", View::camera);
    // The debuffs are fractions taken away: a debuffSpeed of .3 leaves enemies .7 of their speed.
    SetTimeOfEnemies(1 - timeStop->debuffSpeed, 1 - timeStop->debuffFireRate);
    ScaleWorldBoss(timeStop->scaleAttackBoss);
    const RoutineId rings = Start(SendRings());
    co_await Seconds(timeStop->duration);
    // SendRings loops without an end of its own, so the rings would go on after the slowing if
    // they were not stopped here.
    Stop(rings);
    SetTimeOfEnemies(1, 1);
    ScaleWorldBoss(0);
    circle->object.Hide();
  }

  static void SetTimeOfEnemies(float speed, float fireRate) {
    GameController::Instance()->enemySpeedTimeScale = speed;
    GameController::Instance()->enemyFireRateTimeScale = fireRate;
  }

  static void ScaleWorldBoss(float scaleAttack) {
    for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies())
      if (auto* boss = enemy->object.Find<WorldBossRobot>()) {
        // The scale is set before the reload, so that the stats are worked out with the new value.
        boss->scaleAttack = scaleAttack;
        boss->ReloadStats();
      }
  }

  Routine SendRings() {
    for (;;) {
      // The wait comes first, so the first ring leaves one interval after the cast.
      co_await Seconds(timeStop->intervalDealDamage);
      SendRing(View::camera);
    }
  }

  void SendRing(Vec2 from) {
    PlaySfx("sfx_hero_magic");
    AttackData attack = SkillAttack(timeStop, timeStop->damageMultiplyPerCircle);
    attack.critType = AttackCritType::Critable;
    // The missiles share the full turn evenly: with 8 of them the angles are 0, 45, 90 and so on
    // up to 315. With none the loop does not run, and nothing is divided by 0.
    for (int i = 0; i < timeStop->numberMagicCircles; ++i)
      BaseBullet::Fire(bullet, {.from = from,
                                .angle = 360 * float(i) / float(timeStop->numberMagicCircles),
                                .attack = attack,
                                .isPiercing = true});
  }
};
COMPONENT(HeroDrStrange)
}  // namespace
