// Rowan lets his pillar fall on an aimed circle. He throws three spears at once, and his hits may ignore defence.
#include "heroes_realtime/hero_kit.h"

struct SK_Wukong_Active : BaseActiveSkillData {
  float damageMultiply = 3.5f;  // of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct SK_Wukong_Passive_1 : BaseSkillData {
  float ratePiercing = 0;
  FIELDS_OF(BaseSkillData, ratePiercing)
};
struct SK_Wukong_Passive_2 : BaseSkillData {
  float rate = 0;
  FIELDS_OF(BaseSkillData, rate)
};
RECORDS(Wukong, SK_Wukong_Active, SK_Wukong_Passive_1, SK_Wukong_Passive_2)

namespace {
class HeroWukong : public BaseHero {
  static constexpr float kFallSeconds = .3f, kBetweenQuakes = .15f, kOuterSpears = .3f;
  static constexpr int kQuakes = 3;  // the first one hurts

  KitSkill<SK_Wukong_Active> pillar{*this};
  KitSkill<SK_Wukong_Passive_1> spears{*this};
  KitSkill<SK_Wukong_Passive_2> pureDamage{*this};

  void CastSkill() override {
    // The damage sits in the callback, so that it falls together with the pillar and not at the
    // cast.
    DropOn(skillDestination, "models/battle/bullets/pillar", kFallSeconds, [this, point = skillDestination] {
      // The attack is built anew for each enemy instead of once for HitAll, so each one gets his
      // own roll for pure damage.
      for (const Ref<BaseUnit>& enemy : EnemiesWithin(skillDestination, pillar->radius))
        enemy->TakeAttack(MayBePure(SkillAttack(pillar, pillar->damageMultiply * stats.attackPerSecond)));
      Start(Quake(point));
    });
  }
  // Only looks and sound: the damage has been dealt before this starts. The quakes come 0, .15 and
  // .3 seconds after the landing.
  Routine Quake(Vec2 point) {
    for (int quake = 0; quake < kQuakes; ++quake) {
      EffectController::Instance()->SpawnFx(quake == 0 ? "effects/explosion_big" : "effects/dust", point);
      CameraController::Instance()->AddShake(CameraShakeType::Medium);
      PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
      co_await Seconds(kBetweenQuakes);
    }
  }

  void ReleaseNormalAttack() override {
    if (!spears) return BaseHero::ReleaseNormalAttack();
    // Replaces the attack that Shoot was given, spear by spear. Index 1 is the middle one of 0 to
    // 2 and has full strength, the others .3, so all three are worth 1.6 attacks. Each spear rolls
    // for pure damage by itself.
    const auto prepare = [this](BaseBullet& spear, int index) {
      spear.attack = MayBePure(GetNormalAttackData(index == 1 ? 1 : kOuterSpears));
    };
    Shoot(GetNormalAttackData(1), {.bullets = 3, .step = 10, .ratePierce = spears->ratePiercing, .prepare = prepare});
  }

  AttackData MayBePure(AttackData attack) const {
    // Without the passive this is false, with no roll and no look at its rate. The flag is
    // overwritten either way, but only in this copy, so the caller must use what is returned.
    attack.isPureDamage = pureDamage && chance.Roll(pureDamage->rate);
    return attack;
  }
};
COMPONENT(HeroWukong)
}  // namespace
