// Tristina calls rockets down around an aimed point, and goes on shooting meanwhile. All her hits splash.
#include "heroes_realtime/hero_kit.h"

struct AS_Rocket : BaseActiveSkillData {
  int numberRockets = 0;
  float damageMultiplyPerRocket = 0;  // of what her attacks do in a second
  FIELDS_OF(BaseActiveSkillData, numberRockets, damageMultiplyPerRocket)
};
struct PS_RocketSplash : BaseSkillData {
  float radius = 1.2f;
  float damageMultiply = 0;  // of the hit
  FIELDS_OF(BaseSkillData, radius, damageMultiply)
};
RECORDS(Tristina, AS_Rocket, PS_RocketSplash)

namespace {
class HeroTristina : public BaseHero {
  static constexpr float kBetweenRockets = .2f, kFallSeconds = .5f;
  static constexpr float kStray = .5f;  // of the radius

  KitSkill<AS_Rocket> rockets{*this};
  KitSkill<PS_RocketSplash> splash{*this};

  void CastSkill() override {
    PlaySfx("sfx_rockets");
    Start(Salvo(skillDestination));
  }

  Routine Salvo(Vec2 centre) {
    for (int rocket = 0; rocket < rockets->numberRockets; ++rocket) {
      const Vec2 point = centre + chance.InCircle() * rockets->radius * kStray;
      DropOn(point, "models/battle/bullets/falling_rocket", kFallSeconds, [this, point] {
        Explode(point, rockets->radius, SkillAttack(rockets, rockets->damageMultiplyPerRocket * stats.attackPerSecond));
      });
      co_await Seconds(kBetweenRockets);
    }
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (splash && hit.type != DamageType::ACTIVE_SKILL && hit.type != DamageType::SPLASH)
      Splash(*hit.victim, splash->radius, splash->damageMultiply * hit.damage);
  }
};
COMPONENT(HeroTristina)
}  // namespace
