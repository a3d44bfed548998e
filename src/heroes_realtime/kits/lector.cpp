// Lucan empties both pistols at whatever he has aimed at. Now and then he shoots several volleys at once, and he warms
// up.
#include "heroes_realtime/hero_kit.h"

struct SK_Lector_Active : BaseActiveSkillData {
  float totalDamageMultiply = 0;  // of the whole barrage: of what his attacks do in a second
  float duration = 5, interval = .1f;
  float splashDamage = .3f;  // of each hit
  FIELDS_OF(BaseActiveSkillData, totalDamageMultiply, duration, interval, splashDamage)
};
struct SK_Lector_Passive_1 : BaseSkillData {
  int bonusBullet = 0;  // volleys
  float rateMultishot = 0, ratePiercing = 0;
  FIELDS_OF(BaseSkillData, bonusBullet, rateMultishot, ratePiercing)
};
struct SK_Lector_Passive_2 : BaseSkillData {
  int intervalAttack = 50, maxStacks = 3;
  float fireRatePerStack = 0;
  float critRateMaxStack = .05f, critDamageMaxStack = .25f;
  FIELDS_OF(BaseSkillData, intervalAttack, maxStacks, fireRatePerStack, critRateMaxStack, critDamageMaxStack)
};
RECORDS(Lector, SK_Lector_Active, SK_Lector_Passive_1, SK_Lector_Passive_2)

namespace {
class HeroLector : public BaseHero {
  static constexpr float kSkillPoints[] = {-.25f, .1f, -.1f, .25f};  // beside his aim, one after the other
  static constexpr float kSplashRadius = 1.5f;
  static constexpr float kBetweenVolleys = .15f, kBulletOfVolley = .8f;

  KitSkill<SK_Lector_Active> barrage{*this};
  KitSkill<SK_Lector_Passive_1> volleys{*this};
  KitSkill<SK_Lector_Passive_2> warmth{*this};
  int shots = 0, stacks = 0;

  void CastSkill() override { Start(FireAt(skillDestination)); }
  Routine FireAt(Vec2 point) {
    const int bullets = CountHits(barrage->duration, barrage->interval);
    const Vec2 heading = SkillHeading(), aside{heading.y, -heading.x};
    for (int shot = 0; shot < bullets; ++shot) {
      AttackData attack = SkillAttack(barrage, barrage->totalDamageMultiply / float(bullets) * stats.attackPerSecond);
      attack.critType = AttackCritType::Critable;
      const Vec2 from = puppet->PartTip(weapon) + aside * kSkillPoints[std::size_t(shot) % std::size(kSkillPoints)];
      Shoot(attack, {.model = "models/battle/bullets/hot_slug", .toward = point, .from = from});
      co_await Seconds(barrage->interval);
    }
    CompleteSkill();
  }
  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (hit.type == DamageType::ACTIVE_SKILL) Splash(*hit.victim, kSplashRadius, barrage->splashDamage * hit.damage);
  }

  void ReleaseNormalAttack() override {
    if (volleys && RollVolleys(volleys->rateMultishot))
      Start(ShootVolleys());
    else
      BaseHero::ReleaseNormalAttack();
    WarmUp();
  }
  Routine ShootVolleys() {
    for (int volley = 0; volley < volleys->bonusBullet; ++volley) {
      Shoot(GetNormalAttackData(kBulletOfVolley), {.bullets = 3, .isPiercing = chance.Roll(volleys->ratePiercing)});
      co_await Seconds(kBetweenVolleys);
    }
  }

  void WarmUp() {
    if (!warmth || stacks >= warmth->maxStacks || ++shots % warmth->intervalAttack != 0) return;
    ++stacks;
    ReloadStats();
    DebugCustom::LogFormat("[LucianBuff] buffStacks={0}", stacks);
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    if (stacks == 0) return;
    AddModifier({StatsModifierType::ATTACK_SPEED, warmth->fireRatePerStack * float(stacks)});
    if (stacks < warmth->maxStacks) return;
    AddModifier({StatsModifierType::CRIT_RATE, warmth->critRateMaxStack});
    AddModifier({StatsModifierType::CRIT_DAMAGE, warmth->critDamageMaxStack});
  }
};
COMPONENT(HeroLector)
}  // namespace
