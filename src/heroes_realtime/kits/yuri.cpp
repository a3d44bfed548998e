// Yuri throws three orbs that fly back through whom they have hit. Her shots splash, and hit harder the longer she
// stays with one enemy. Whenever anybody uses a skill, she finds weak points.
#include "heroes_realtime/hero_kit.h"

struct SK_Yuri_Active : BaseActiveSkillData {
  float damageMultiply = 1.5f, damageMultiplyReturn = 2.5f;  // of one attack
  bool isPureForSlowed = false;                              // on their way back
  FIELDS_OF(BaseActiveSkillData, damageMultiply, damageMultiplyReturn, isPureForSlowed)
};
struct SK_Yuri_Passive_1 : BaseSkillData {
  float damageMultiplySplash = 0;  // of the hit
  int maxStack = 0;
  float buffSpeedPerStack = .2f;  // of her attack, in spite of its name
  FIELDS_OF(BaseSkillData, damageMultiplySplash, maxStack, buffSpeedPerStack)
};
struct SK_Yuri_Passive_2 : BaseSkillData {
  bool isForTeam = false;
  FIELDS_OF(BaseSkillData, isForTeam)
};
RECORDS(Yuri, SK_Yuri_Active, SK_Yuri_Passive_1, SK_Yuri_Passive_2)

namespace {
// Moved by her, not by its own speed.
class YuriUltimateOrb : public BaseBullet {
public:
  bool isPureForSlowed = false;

protected:
  void Hit(BaseUnit& victim) override {
    if (isPureForSlowed && victim.debuffController->IsSlowMovement()) attack.isPureDamage = true;  // from now on
    BaseBullet::Hit(victim);
  }
};
COMPONENT(YuriUltimateOrb)

class HeroYuri : public BaseHero {
  static constexpr float kOrbTurn = 15;  // degrees between two orbs
  static constexpr float kOrbWay = 8, kSecondsOut = .5f, kSecondsBack = 1;
  static constexpr float kSplashRadius = 1.6f;

  KitSkill<SK_Yuri_Active> orbs{*this};
  KitSkill<SK_Yuri_Passive_1> splash{*this};
  KitSkill<SK_Yuri_Passive_2> insight{*this};
  Focus focus;

  // ---- the orbs
  void CastSkill() override {
    PlaySfx("sfx_orb");
    const Vec2 way = SkillHeading() * kOrbWay;
    for (const float turn : {-kOrbTurn, 0.f, kOrbTurn}) Start(FlyOutAndBack(way.Turned(turn)));
  }

  Routine FlyOutAndBack(Vec2 way) {
    const Vec2 hand = puppet->PartTip(weapon);
    const Ref<YuriUltimateOrb> out = LaunchOrb(hand, SkillAttack(orbs, orbs->damageMultiply));
    co_await MoveTo(out->object, hand + way, kSecondsOut);
    out->object.Hide();

    AttackData harder = SkillAttack(orbs, orbs->damageMultiplyReturn);
    harder.listStatsAdjustmentData.clear();  // only the way out slows
    PlaySfx("sfx_orb");
    const Ref<YuriUltimateOrb> back = LaunchOrb(hand + way, harder);
    back->isPureForSlowed = orbs->isPureForSlowed;
    co_await MoveTo(back->object, hand, kSecondsBack, {.ease = Ease::IN_QUAD});
    back->object.Hide();
  }

  static YuriUltimateOrb& LaunchOrb(Vec2 from, const AttackData& attack) {
    const BaseBullet::Shot shot{.from = from, .attack = attack, .speedMultiply = 0, .isPiercing = true};
    auto& orb = BaseBullet::Fire("models/battle/bullets/yuri_orb", shot).object.Get<YuriUltimateOrb>();
    orb.isPureForSlowed = false;
    return orb;
  }

  // ---- her shots
  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (splash && hit.type == DamageType::NORMAL_ATTACK)
      Splash(*hit.victim, kSplashRadius, splash->damageMultiplySplash * hit.damage);
  }

  void ReleaseNormalAttack() override {
    BaseHero::ReleaseNormalAttack();
    if (splash && splash->maxStack > 0 && focus.Count(*target, splash->maxStack)) ReloadStats();
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    if (focus.stacks > 0)
      AddModifier({StatsModifierType::ATTACK_PERCENT, splash->buffSpeedPerStack * float(focus.stacks)});
  }

  // ---- weak points
  void OnUnitUseActiveSkill(int) override {
    if (!insight) return;
    buffController->TakeBuffs(insight.Effects().buffs);
    if (!insight->isForTeam) return;
    for (const Ref<BaseUnit>& hero : GameController::Instance()->mode->heroes)
      if (hero.Get() != this) hero->buffController->TakeBuffs(insight.Effects().buffs);
  }
};
COMPONENT(HeroYuri)
}  // namespace
