// IronMan fires rockets by the dozen at an aimed circle. His shots may burst, and friends of his faction make him
// stronger.
#include "heroes_realtime/hero_kit.h"

struct AS_IronManUltimate : BaseActiveSkillData {
  int totalWaves = 0;             // of two rockets
  float totalDamageMultiply = 0;  // of all rockets: of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, totalWaves, totalDamageMultiply)
};
struct PS_IronManPassive_1 : BaseSkillData {
  float rateSplit = 0;
  float damageMultiply = 0;  // of an attack
  FIELDS_OF(BaseSkillData, rateSplit, damageMultiply)
};
struct PS_IronManPassive_2 : BaseSkillData {
  StatsModifiers perFriend;
  FIELDS_OF(BaseSkillData, perFriend)
};
RECORDS(IronMan, AS_IronManUltimate, PS_IronManPassive_1, PS_IronManPassive_2)

namespace {
class HeroIronMan : public BaseHero {
  static constexpr int kRocketsInWave = 2, kShards = 3;
  static constexpr float kBetweenWaves = .15f, kFlightSeconds = .6f, kStray = .75f;

  KitSkill<AS_IronManUltimate> rockets{*this};
  KitSkill<PS_IronManPassive_1> splitShot{*this};
  KitSkill<PS_IronManPassive_2> friendship{*this};

  void CastSkill() override { Start(FireRockets(skillDestination)); }
  Routine FireRockets(Vec2 centre) {
    for (int wave = 0; wave < rockets->totalWaves; ++wave) {
      PlaySfx("sfx_rockets");
      for (int rocket = 0; rocket < kRocketsInWave; ++rocket) FireRocket(centre);
      co_await Seconds(kBetweenWaves);
    }
    CompleteSkill();
  }
  void FireRocket(Vec2 centre) {
    const Vec2 point = centre + chance.InCircle() * kStray;
    ThrowTo(point, "models/battle/bullets/guided_rocket", kFlightSeconds, [this, centre, point] {
      EffectController::Instance()->SpawnFx("effects/explosion", point);
      PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
      const float share = rockets->totalDamageMultiply / float(kRocketsInWave * rockets->totalWaves);
      HitAll(EnemiesWithin(centre, rockets->radius), SkillAttack(rockets, share * stats.attackPerSecond));
    });
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (splitShot && hit.type == DamageType::NORMAL_ATTACK && chance.Roll(splitShot->rateSplit))
      Burst(*hit.victim, kShards, splitShot->damageMultiply);
  }

  void OnBattleBegins() override {
    if (!friendship) return;
    const auto friends = GameController::Instance()->mode->GetUnitByFactions(Faction()).size() - 1;  // without him
    for (const StatsModifier& buff : friendship->perFriend)
      if (friends > 0) AddConstantBuff({buff.type, buff.value * float(friends)});
  }
};
COMPONENT(HeroIronMan)
}  // namespace
