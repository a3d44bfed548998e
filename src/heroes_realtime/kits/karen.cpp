// Karen's bolt pierces and stuns. Where she has killed, traps lie in wait for the next ones.
#include "heroes_realtime/hero_kit.h"

struct AS_KarenUltimate : BaseActiveSkillData {
  float damageMultiply = 0;  // of what her attacks do in a second
  bool stunsAll = false;     // else only the first on its way
  FIELDS_OF(BaseActiveSkillData, damageMultiply, stunsAll)
};
struct PS_KarenTrap : BaseSkillData {
  int quantityTraps = 0;  // at once
  float multiDamage = 0;  // of an attack
  float radius = 1.5f;
  FIELDS_OF(BaseSkillData, quantityTraps, multiDamage, radius)
};
RECORDS(Karen, AS_KarenUltimate, PS_KarenTrap)

namespace {
class HeroKaren : public BaseHero {
  static constexpr float kTrapArms = .8f, kTrapLasts = 3, kTrapLooks = .1f;  // seconds
  static constexpr float kTrapBursts = .2f, kTrapSmokes = 1;                 // ... from its snap, and from there
  static constexpr float kTrapReach = .5f, kSmokeLength = 8, kSmokeDelay = .1f;

  KitSkill<AS_KarenUltimate> bolt{*this};
  KitSkill<PS_KarenTrap> trap{*this};
  int traps = 0;  // that lie there now

  void BeginCast() override { PlaySfx("sfx_latch"); }
  void CastSkill() override {
    PlaySfx("sfx_power_arrow");
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    const auto spendStun = [this](BaseBullet& shot, BaseUnit&) {
      if (!bolt->stunsAll) shot.attack.listCrowdControlData.clear();
    };
    Shoot(SkillAttack(bolt, bolt->damageMultiply * stats.attackPerSecond, bolt->initialDamage),
          {.model = "models/battle/bullets/karen_bolt",
           .toward = skillDestination,
           .isPiercing = true,
           .afterHit = spendStun});
    const Vec2 from = puppet->PartTip(weapon), to = from + SkillHeading() * kSmokeLength;
    After(kSmokeDelay, [from, to] { ShowSmokeLine(from, to); });
  }

  void OnOwnKill(const ProcessedAttackData& kill) override {
    if (trap && traps < trap->quantityTraps) Start(LayTrap(kill.victim->object.World()));
  }

  // It goes off when somebody comes near, or by itself after a while.
  Routine LayTrap(Vec2 place) {
    ++traps;
    PlaySfx("sfx_latch");
    const Ref<BaseEffect> jaws = EffectController::Instance()->SpawnFx("effects/trap", place);
    co_await Seconds(kTrapArms);
    for (float waited = kTrapArms; waited < kTrapLasts && EnemiesWithin(place, kTrapReach).empty();
         waited += kTrapLooks)
      co_await Seconds(kTrapLooks);
    PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
    HitAll(EnemiesWithin(place, trap->radius), SkillAttack(trap, trap->multiDamage));
    co_await Seconds(kTrapBursts);
    jaws->object.Hide();
    EffectController::Instance()->SpawnFxExplodeBig(place);
    co_await Seconds(kTrapSmokes);
    --traps;
  }
};
COMPONENT(HeroKaren)
}  // namespace
