// Nikita vanishes, and every enemy on the screen is cut again and again. Every few attacks her daggers wound deeply.
#include "heroes_realtime/hero_kit.h"

// The skill hides her, strikes all enemies on the screen at even intervals, and ends with a
// stronger last strike before she reappears and the skill is completed. Normal attacks run a
// counter that turns every so many of them into a deep wound, then leave as one dagger or three,
// at times with a second volley. Both volleys go through ThrowDaggers with the same attack.
struct SK_Nikita_Active : BaseActiveSkillData {
  float totalDamageMultiply = 3;  // of what her attacks do in a second
  float intervalDamage = .2f;
  FIELDS_OF(BaseActiveSkillData, totalDamageMultiply, intervalDamage)
};
struct SK_Nikita_Passive_1 : BaseSkillData {
  float ratePierce = 0;
  bool isThree = false;
  float rateDoubleAttack = 0;
  FIELDS_OF(BaseSkillData, ratePierce, isThree, rateDoubleAttack)
};
struct SK_Nikita_Passive_2 : BaseSkillData {
  // With 4, three plain attacks are followed by a deep one; with 1 or less, every attack is deep.
  int intervalAttack = 0;  // every so many attacks
  float damageMultiply = 0;
  FIELDS_OF(BaseSkillData, intervalAttack, damageMultiply)
};
RECORDS(Nikita, SK_Nikita_Active, SK_Nikita_Passive_1, SK_Nikita_Passive_2)

namespace {
class HeroNikita : public BaseHero {
  static constexpr float kAway = 3, kComesBack = .9f, kSecondVolley = .25f;  // seconds
  static constexpr float kOuterDaggers = .3f;

  KitSkill<SK_Nikita_Active> shadow{*this};
  KitSkill<SK_Nikita_Passive_1> daggers{*this};
  KitSkill<SK_Nikita_Passive_2> deepWound{*this};
  int attacks = 0;  // since the last deep wound

  void CastSkill() override { Start(StrikeFromShadow()); }
  Routine StrikeFromShadow() {
    Vanish();
    const int strikes = CountHits(kAway, shadow->intervalDamage);
    // Over 15 strikes a total of 3 makes .2 each, times the attack speed. That speed is read once,
    // so a change during the skill does not alter the strikes.
    AttackData attack = SkillAttack(shadow, shadow->totalDamageMultiply / float(strikes) * stats.attackPerSecond);
    DebugCustom::LogFormat("[Nikita] DamagePerHit={0}", attack.damageMultiply);
    // Takes the crowd control out of the attack and leaves its list empty, so that the early
    // strikes do not paralyse; the last one gets the list back.
    const std::vector<CrowdControlData> paralysis = std::exchange(attack.listCrowdControlData, {});
    for (int strike = 1; strike <= strikes; ++strike) {
      // The wait comes before the strike: nobody is hit at the moment she vanishes, and the last
      // strike falls at the end of her absence.
      co_await Seconds(shadow->intervalDamage);
      const bool isLast = strike == strikes;
      attack.isPureDamage = isLast;
      if (isLast) attack.listCrowdControlData = paralysis;
      HitAll(EnemiesOnScreen(), attack, "effects/sword_cut");
      PlaySfx(isLast ? "sfx_swords" : "sfx_hero_blade");
    }
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    Reappear();
    co_await Seconds(kComesBack);
    CompleteSkill();
  }

  static Enemies EnemiesOnScreen() {
    // A copy of her own to thin out, so the erasing below does not touch the controller's enemies.
    Enemies enemies = GameController::Instance()->GetEnemies();
    std::erase_if(enemies, [](const Ref<BaseUnit>& enemy) { return !IsNearScreen(enemy->object.World(), 0); });
    return enemies;
  }

  void ReleaseNormalAttack() override {
    // The counter moves only when deepWound is there, because && stops before the increment
    // otherwise.
    const bool isDeep = deepWound && ++attacks >= deepWound->intervalAttack;
    AttackData attack = GetNormalAttackData(isDeep ? deepWound->damageMultiply : 1);
    if (isDeep) {
      attacks = 0;
      attack.listDamageOverTimeData = deepWound.Effects().damageOverTime;
    }
    ThrowDaggers(attack, isDeep);
    // The attack and isDeep are captured by value, as the locals are gone when the second volley
    // flies. It repeats the wound of the first and does not advance the counter.
    if (daggers && RollVolleys(daggers->rateDoubleAttack, kSecondVolley))
      After(kSecondVolley, [this, attack, isDeep] { ThrowDaggers(attack, isDeep); });
  }
  void ThrowDaggers(const AttackData& attack, bool isDeep) {
    const Volley volley{.model = isDeep ? "models/battle/bullets/bloody_knife" : "",
                        .step = 10,
                        .ratePierce = daggers ? daggers->ratePierce : 0};
    if (!daggers || !daggers->isThree) return Shoot(attack, volley);
    // The outer daggers get an attack built anew: a multiplier of 2 becomes .6, and the damage
    // over time set on the main attack is not passed on to them.
    ShootThree(attack, GetNormalAttackData(attack.damageMultiply * kOuterDaggers), volley);
  }
};
COMPONENT(HeroNikita)
}  // namespace
