// Verivuv sends a ball of noise through the lane, and it goes off again and again. Every skill that anybody uses makes
// him faster.
#include "heroes_realtime/hero_kit.h"

struct SK_Verivuv_0 : BaseActiveSkillData {
  float explosionDamage = 0;  // each time: of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, explosionDamage)
};
struct SK_Verivuv_1 : BaseSkillData {
  float rateDebuff = .2f;
  FIELDS_OF(BaseSkillData, rateDebuff)
};
struct SK_Verivuv_2 : BaseSkillData {};
RECORDS(Verivuv, SK_Verivuv_0, SK_Verivuv_1, SK_Verivuv_2)

namespace {
class HeroVerivuv : public BaseHero {
  // That is 5 units a second, so the ball moves 2.5 units between two explosions.
  static constexpr float kWay = 20, kFlightSeconds = 4, kBetweenExplosions = .5f;
  static constexpr float kDrawnRadius = 2.6f;  // of the effect

  KitSkill<SK_Verivuv_0> solo{*this};
  KitSkill<SK_Verivuv_1> discord{*this};
  KitSkill<SK_Verivuv_2> applause{*this};

  void CastSkill() override { Start(Play(skillDestination)); }
  Routine Play(Vec2 point) {
    PlaySfx("sfx_guitar");
    const Vec2 from = GetCenterBodyPoint();
    const Ref<BaseEffect> noise = EffectController::Instance()->SpawnFx("effects/noise_ball", from);
    // Not awaited, so the ball flies while the loop below lets it explode. The aimed point only
    // gives the direction: the ball covers the whole of kWay even if the point is nearer.
    MoveTo(noise->object, object.World() + (point - object.World()).Normal() * kWay, kFlightSeconds,
           {.ease = Ease::LINEAR});
    for (int hits = CountHits(kFlightSeconds, kBetweenExplosions); hits > 0; --hits) {
      // Waiting first puts the first explosion half a second into the flight instead of right on
      // top of him.
      co_await Seconds(kBetweenExplosions);
      const Vec2 place = noise->object.World();
      // The effect is scaled so that the wave seen is as wide as the circle that is hit: a radius
      // of 3.9 gives 3.9 / 2.6 = 1.5.
      EffectController::Instance()->SpawnFx("effects/noise_wave", place).object.scale =
          Vec2{1, 1} * (solo->radius / kDrawnRadius);
      PlaySfx("sfx_noise");
      CameraController::Instance()->AddShake(CameraShakeType::Medium);
      HitAll(EnemiesWithin(place, solo->radius), SkillAttack(solo, solo->explosionDamage * stats.attackPerSecond),
             "effects/hit");
    }
    noise->object.Hide();
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    // Hits of any other type bring no debuff. The roll stands last, as rateDebuff may only be read
    // once discord is known to be there.
    if (!discord || hit.type != DamageType::NORMAL_ATTACK || !chance.Roll(discord->rateDebuff)) return;
    hit.victim->debuffController->TakeDebuffs(discord.Effects().debuffs);
    EffectController::Instance()->SpawnFx("effects/shock", hit.victim->SeenMiddle());
  }
  void OnUnitUseActiveSkill(int battleId) override {
    DebugCustom::Log(Format("[Verivuv] HeroUseSkill={0}", battleId));
    // The id is logged but not compared with anything, so it makes no difference here whose skill
    // it was.
    if (applause) GiveBuffs(*this, applause, 1);
  }
};
COMPONENT(HeroVerivuv)
}  // namespace
