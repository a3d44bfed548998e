// Aurelle lets swords rise along the whole wall, then others fall from the sky. She throws three at once, and every few
// attacks they ignore defence.
#include "heroes_realtime/hero_kit.h"

struct AS_Akasha : BaseActiveSkillData {
  int numberOfSwords = 7;
  float damageMultiply = 0;  // of each rising sword: of what her attacks do in a second
  float durationPhase2 = 5, interval = .25f;
  float damageMultiplyPhase2 = .5f;
  FIELDS_OF(BaseActiveSkillData, numberOfSwords, damageMultiply, durationPhase2, interval, damageMultiplyPhase2)
};
struct PS_Akasha_1 : BaseSkillData {
  float ratePierce = 0;
  FIELDS_OF(BaseSkillData, ratePierce)
};
struct PS_Akasha_2 : BaseSkillData {
  int numberShots = 0;  // every so many attacks
  FIELDS_OF(BaseSkillData, numberShots)
};
RECORDS(Akasha, AS_Akasha, PS_Akasha_1, PS_Akasha_2)

namespace {
// CastSkill plays out in a routine: a row from the wall, a rest, then volleys at random points.
// Normal attacks pass through ReleaseNormalAttack, where the two passives change them
// independently.
class HeroAkasha : public BaseHero {
  static constexpr float kFromEdge = .5f, kRest = 1, kFallSeconds = .35f, kFallRadius = 1;
  static constexpr int kFallingAtOnce = 5;

  KitSkill<AS_Akasha> swords{*this};
  KitSkill<PS_Akasha_1> threeSwords{*this};
  KitSkill<PS_Akasha_2> pureSwords{*this};
  int attacks = 0;  // since the last pure one

  void CastSkill() override {
    PlaySfx("sfx_swords");
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    Start(LetSwordsRiseAndFall());
  }
  Routine LetSwordsRiseAndFall() {
    // The row goes out before the buffs are taken, so its damage is worked out from the stats
    // without this cast's buffs.
    ShootRow(WallY(), swords->numberOfSwords, kFromEdge, "models/battle/bullets/rising_sword",
             SkillAttack(swords, swords->damageMultiply * stats.attackPerSecond));
    co_await Seconds(kRest);
    buffController->TakeBuffs(swords.Effects().buffs);
    const int volleys = CountHits(swords->durationPhase2, swords->interval);
    for (int volley = 0; volley < volleys; ++volley) {
      for (int sword = 0; sword < kFallingAtOnce; ++sword) DropSword();
      co_await Seconds(swords->interval);
    }
  }
  void DropSword() {
    // kFromEdge keeps the points half a unit inside the view and above the wall's line.
    const Vec2 point{chance.Range(View::Left() + kFromEdge, View::Right() - kFromEdge),
                     chance.Range(WallY() + kFromEdge, View::Top() - kFromEdge)};
    // The damage is worked out on landing, so it follows his stats at that moment, not at the
    // drop.
    DropOn(point, "models/battle/bullets/falling_sword", kFallSeconds, [this, point] {
      EffectController::Instance()->SpawnImpact("effects/hit", point);
      HitAll(EnemiesWithin(point, kFallRadius),
             {.attacker = *this,
              .type = DamageType::ACTIVE_SKILL,
              .damageMultiply = swords->damageMultiplyPhase2 * stats.attackPerSecond});
    });
  }

  void ReleaseNormalAttack() override {
    AttackData attack = GetNormalAttackData(1);
    // Attacks are counted only while he has the passive. With numberShots at 4, three ordinary
    // attacks are followed by a pure one, and the count starts again from 0.
    attack.isPureDamage = pureSwords && ++attacks >= pureSwords->numberShots;
    if (attack.isPureDamage) attacks = 0;
    if (!threeSwords) return Shoot(attack);
    // Copied after the pure flag is set, so all three swords share it; the side ones then get a
    // damage multiplier of .3.
    AttackData sides = attack;
    sides.damageMultiply = .3f;
    ShootThree(attack, sides, {.step = 10, .ratePierce = threeSwords->ratePierce});
  }
};
COMPONENT(HeroAkasha)
}  // namespace
