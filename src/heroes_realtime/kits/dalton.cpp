// Dalton throws a grenade at an aimed circle. Some of his shots kill outright, and each such headshot makes him faster
// for a while.
#include "heroes_realtime/hero_kit.h"

struct SK_Dalton_0 : BaseActiveSkillData {
  float damageMultiply = 3;  // of what his attacks do in a second
  float stunRadius = 2;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, stunRadius)
};
struct SK_Dalton_1 : BaseSkillData {
  float rate = 0;
  float hpPercentTrigger = .8f;  // his victim still has so much of its HP
  float increaseFireRate = .06f;
  float buffDuration = 5;
  int maxStack = 5;
  FIELDS_OF(BaseSkillData, rate, hpPercentTrigger, increaseFireRate, buffDuration, maxStack)
};
RECORDS(Dalton, SK_Dalton_0, SK_Dalton_1)

namespace {
// Two separate skills: the grenade deals its damage directly on landing, while headshots come out
// of OnOwnHit and feed a stack that LoadDynamicModifiers turns into attack speed.
class HeroDalton : public BaseHero {
  static constexpr float kFlightSeconds = .3f;
  static constexpr int kManyKills = 3;

  KitSkill<SK_Dalton_0> grenade{*this};
  KitSkill<SK_Dalton_1> headshot{*this};
  int headshots = 0;  // that still make him faster
  RoutineId calmingDown = 0;

  // ---- the grenade
  void CastSkill() override {
    PlaySfx("sfx_throw");
    // The aim is copied at the throw, because another press could change skillDestination during
    // the flight.
    ThrowTo(skillDestination, "models/battle/bullets/grenade", kFlightSeconds,
            [this, point = skillDestination] { Explode(point); });
  }

  void Explode(Vec2 point) {
    EffectController::Instance()->SpawnFxExplodeBig(point);
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
    int kills = 0;
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(point, grenade->radius)) {
      enemy->TakeDirectDamage(*this,
                              {.damage = grenade->initialDamage + grenade->damageMultiply * stats.DamagePerSecond()});
      // The crowd control reaches only as far as stunRadius, while the damage goes out to radius.
      if ((enemy->GetCenterBodyPoint() - point).Length() <= grenade->stunRadius)
        enemy->ccController->TakeCC(grenade.Effects().crowdControl);
      // Counted after the damage, so it takes in those whom this blast has felled.
      if (enemy->IsDead()) ++kills;
    }
    if (kills >= kManyKills) PlaySfx("sfx_cheer");
  }

  // ---- headshots
  void OnOwnHit(const ProcessedAttackData& hit) override {
    // Only a normal attack can become a headshot, and headshot must be checked before IsInDanger,
    // which reads its data.
    if (hit.type != DamageType::NORMAL_ATTACK || !headshot || !IsInDanger(*hit.victim)) return;
    if (!chance.Roll(headshot->rate)) return;
    EffectController::Instance()->SpawnFx("effects/headshot", hit.victim->SeenMiddle());
    PlaySfx("sfx_headshot");
    hit.victim->Die();
    SetHeadshots(std::min(headshots + 1, headshot->maxStack));
    DebugCustom::LogFormat("[HEADSHOT] Stack={0}, FireRate={1}", headshots, stats.attackPerSecond);
    // The old countdown is dropped so that the newest headshot gets a full buffDuration before the
    // first stack goes.
    Stop(calmingDown);
    calmingDown = Start(CalmDown());
  }

  bool IsInDanger(const BaseUnit& victim) const {
    return victim.object.Get<BaseEnemy>().type == EnemyType::NORMAL && victim.stats.immuneEffects <= 0 &&
           !victim.IsDead() && victim.HpPercent() >= headshot->hpPercentTrigger;
  }

  // Takes one stack off at a time: with a buffDuration of 5, three stacks last 15 seconds if no
  // new headshot comes.
  Routine CalmDown() {
    while (headshots > 0) {
      co_await Seconds(headshot->buffDuration);
      SetHeadshots(headshots - 1);
    }
  }

  void SetHeadshots(int count) {
    headshots = count;
    ReloadStats();
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    // Three stacks at the default .06 add .18. The count only rises after OnOwnHit has checked
    // headshot, so its data can be read here.
    if (headshots > 0) AddModifier({StatsModifierType::ATTACK_SPEED, headshot->increaseFireRate * float(headshots)});
  }
};
COMPONENT(HeroDalton)
}  // namespace
