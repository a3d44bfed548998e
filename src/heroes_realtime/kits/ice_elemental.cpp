// Rime calls an ice storm onto an aimed circle. His bullets leap from enemy to enemy.
#include "heroes_realtime/hero_kit.h"

// The aimed storm drops shards at random points, but each landing hits the whole circle with an
// equal share of the damage. The mist shown at the start of the cast is handed to the storm
// routine, which ends it, so BeginCast must come before CastSkill. Normal hits start a separate
// routine if he has the passive: a shard leaps from victim to victim, losing strength with each
// bounce, and by way of himself when it finds nobody near.
struct SK_IceElemental_0 : BaseActiveSkillData {
  float damageMultiply = 3.6f;  // of the whole storm: of what his attacks do in a second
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
  static constexpr float kFallSeconds = .7f, kStray = .8f;  // of the radius
  static constexpr Vec2 kSky{6, 15};  // from the middle of the screen's upper edge: behind him, and up
  static constexpr float kSecondsPerUnit = .1f, kLeastStrength = .2f;

  KitSkill<SK_IceElemental_0> storm{*this};
  KitSkill<SK_IceElemental_1> leaps{*this};
  Ref<BaseEffect> mist;

  // ---- the storm: each shard hits the whole circle
  void BeginCast() override { mist = EffectController::Instance()->SpawnFx("effects/ice_storm", skillDestination); }

  void CastSkill() override {
    // The storm gets its own copies of the place and the mist, so it does not depend on those
    // members while it runs.
    PlaySfx("sfx_blizzard");
    Start(Storm(skillDestination, mist));
  }
  Routine Storm(Vec2 centre, Ref<BaseEffect> shown) {
    // Cuts off the fraction: 4 seconds at .15 give 26 shards, and a total of 3.6 is then about
    // .138 for each.
    const int shards = int(storm->duration / storm->intervalDamage);
    for (int shard = 0; shard < shards; ++shard) {
      co_await Seconds(storm->intervalDamage);
      // The stray point is for show; the damage below is measured from the centre.
      const Vec2 point = centre + chance.InCircle() * storm->radius * kStray;
      SendShard(point, [this, centre, point, shards] {
        EffectController::Instance()->SpawnFx("effects/ice", point);
        PlaySfx("sfx_ice_shot");
        HitAll(EnemiesWithin(centre, storm->radius),
               SkillAttack(storm, storm->damageMultiply / float(shards) * stats.attackPerSecond));
      });
    }
    // The last shard has just set out here, so it lands .7 seconds after the mist is told to end.
    shown->End();
  }
  void SendShard(Vec2 point, Action landed) {
    Object& shard = PoolingController::Get("models/battle/bullets/falling_ice", GameController::Instance()->object);
    // It starts 15 units above the upper edge, 6 to the left of the middle, or 6 to the right if
    // his puppet is mirrored.
    const Vec2 from{View::camera.x + (puppet->mirrored ? kSky.x : -kSky.x), View::Top() + kSky.y};
    shard.SetWorld(from);
    shard.angle = AngleFromUp(point - from);
    shard.Show();
    // landed is moved into the callback, since the parameter is gone long before the shard
    // arrives.
    MoveTo(shard, point, kFallSeconds, {.ease = Ease::LINEAR, .done = [&shard, landed = std::move(landed)] {
                                          shard.Hide();
                                          landed();
                                        }});
  }

  // ---- the leaps
  void ReleaseNormalAttack() override {
    Shoot(GetNormalAttackData(1), {.afterHit = [this](BaseBullet&, BaseUnit& victim) {
            if (leaps) Start(LeapOn(victim));
          }});
  }
  // With nobody else near it leaps home and back, which counts as two.
  Routine LeapOn(Ref<BaseUnit> last) {
    const Ref<BaseEffect> shard = EffectController::Instance()->SpawnFx("effects/ice_leap", last->GetCenterBodyPoint());
    // The loop head does not count, because a round may cost one bounce or two.
    for (int bounces = 0; bounces < leaps->maxBounces;) {
      const Enemies near = EnemiesAround(*last, leaps->rangeBounce);
      if (near.empty()) {
        co_await Leap(shard->object, *this);
        // The leap home is a bounce without damage. With 3 bounces and a lone enemy the shard goes
        // home (1), back with a hit (2), home again (3) and stops. The victim may have died or
        // vanished during the flight, so it is checked before the way back.
        if (++bounces >= leaps->maxBounces || !last || last->IsDead()) break;
      } else {
        last = near[std::size_t(chance.Index(int(near.size())))];
      }
      co_await Leap(shard->object, *last);
      if (!last) break;
      // Counts the bounce and weakens by it, down to a floor: with a loss of .3 the hits are .7,
      // .4 and then .2 instead of .1.
      const float strength = std::max(kLeastStrength, 1 - leaps->damageReducePerBounce * float(++bounces));
      DebugCustom::LogFormat("bounces={0}, damageBounce={1}", bounces, strength);
      HitAll({last}, GetNormalAttackData(strength), "effects/ice");
    }
    shard->object.Hide();
  }
  // The time grows with the distance, .3 seconds for 3 units, and the returned wait is just as
  // long, so the caller goes on when the shard arrives. The goal is where the unit stands at the
  // start.
  Wait Leap(Object& shard, const BaseUnit& to) {
    const Vec2 way = to.GetCenterBodyPoint() - shard.World();
    const float seconds = way.Length() * kSecondsPerUnit;
    shard.angle = AngleFromUp(way);
    MoveTo(shard, to.GetCenterBodyPoint(), seconds);
    return Seconds(seconds);
  }
};
COMPONENT(HeroIceElemental)
}  // namespace
