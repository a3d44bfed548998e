// IceElemental calls an ice storm onto an aimed circle. Its bullets leap from enemy to enemy.
#include "heroes_realtime/hero_kit.h"

struct SK_IceElemental_0 : BaseActiveSkillData {
  float damageMultiply = 3.6f;  // of the whole storm: of what its attacks do in a second
  float duration = 4;
  float intervalDamage = .15f;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, duration, intervalDamage)
};
struct SK_IceElemental_1 : BaseSkillData {
  int maxBounces = 0;
  float damageReducePerBounce = 0;
  float rangeBounce = 1.5f;
  FIELDS_OF(BaseSkillData, maxBounces, damageReducePerBounce, rangeBounce)
};
RECORDS(IceElemental, SK_IceElemental_0, SK_IceElemental_1)

namespace {
class HeroIceElemental : public BaseHero {
  static constexpr float kFallSeconds = .5f, kStray = .8f;  // of the radius
  static constexpr float kSecondsPerUnit = .1f, kLeastStrength = .2f;

  KitSkill<SK_IceElemental_0> storm{*this};
  KitSkill<SK_IceElemental_1> leaps{*this};

  // ---- the storm: each shard hits the whole circle
  void CastSkill() override {
    PlaySfx("sfx_blizzard");
    Start(Storm(skillDestination));
  }
  Routine Storm(Vec2 centre) {
    const int shards = CountHits(storm->duration, storm->intervalDamage);
    const AttackData attack = SkillAttack(storm, storm->damageMultiply / float(shards) * stats.attackPerSecond);
    for (int shard = 0; shard < shards; ++shard) {
      const Vec2 point = centre + chance.InCircle() * storm->radius * kStray;
      DropOn(point, "models/battle/bullets/falling_ice", kFallSeconds, [this, centre, point, attack] {
        EffectController::Instance()->SpawnFx("effects/ice", point);
        HitAll(EnemiesWithin(centre, storm->radius), attack);
      });
      co_await Seconds(storm->intervalDamage);
    }
  }

  // ---- the leaps
  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (leaps && hit.type == DamageType::NORMAL_ATTACK) Start(LeapOn(hit.victim));
  }
  Routine LeapOn(Ref<BaseUnit> from) {
    for (int leap = 1; leap <= leaps->maxBounces && from; ++leap) {
      const Enemies near = EnemiesAround(*from, leaps->rangeBounce);
      if (near.empty()) co_return;
      const Ref<BaseUnit> next = near[std::size_t(chance.Index(int(near.size())))];
      const Vec2 start = from->GetCenterBodyPoint(), way = next->GetCenterBodyPoint() - start;
      const Ref<BaseEffect> shard = EffectController::Instance()->SpawnFx("effects/ice_leap", start);
      co_await MoveTo(shard->object, start + way, way.Length() * kSecondsPerUnit);
      shard->object.Hide();
      if (next) next->TakeAttack(WeakerAttack(leap));
      from = next;
    }
  }
  AttackData WeakerAttack(int leap) {
    AttackData attack = GetNormalAttackData(std::max(kLeastStrength, 1 - leaps->damageReducePerBounce * float(leap)));
    attack.type = DamageType::UNKNOWN;  // it leaps on by itself
    return attack;
  }
};
COMPONENT(HeroIceElemental)
}  // namespace
