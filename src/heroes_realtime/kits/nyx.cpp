// Nyx calls a reaper onto the wall, who mows wide. Her shots may burst. When the castle is in danger, darkness falls
// once.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "heroes_realtime/hero_kit.h"

// The skill sets a reaper at her height in the middle of the field, who swings at a fixed pace and
// may kill weakened common enemies outright. Normal shots carry a callback that may split them
// when they hit. The last passive listens for damage to the castle and answers once, the first
// time its health is at or below the trigger, by striking all enemies and giving buffs to the
// heroes. The reaper's routine runs by itself, so she can go on shooting.
struct SK_Nyx_Active : BaseActiveSkillData {
  float reaperDamageMultiply = 0;  // of an attack
  float reaperAttackPerSecond = 1;
  float reaperAttackRange = 9;
  float duration = 7;
  float rateInstantDie = 0, percentHpInstantDie = 0;  // of common enemies that are weak already
  FIELDS_OF(BaseActiveSkillData, reaperDamageMultiply, reaperAttackPerSecond, reaperAttackRange, duration,
            rateInstantDie, percentHpInstantDie)
};
struct SK_Nyx_Passive_1 : BaseSkillData {
  float rate = 0;
  float damageMultiply = .4f;  // of an attack
  FIELDS_OF(BaseSkillData, rate, damageMultiply)
};
struct SK_Nyx_Passive_2 : BaseSkillData {
  float castleHpTrigger = 0;
  float damageMultiply = 0;                                // of an attack
  // Both lists need at least one entry, since front() has no meaning on an empty one.
  void AddNumbers(NamedNumbers& numbers) const override {  // by its type it could be taken for the heroes' buff
    numbers.Add("debuffAttack", debuffs.front().value);
    // Shows only how long the debuff outlasts the crowd control: 5 seconds against 2 gives 3.
    numbers.Add("durationDebuffAttack", debuffs.front().duration - crowdControl.front().duration);
  }
  FIELDS_OF(BaseSkillData, castleHpTrigger, damageMultiply)
};
RECORDS(Nyx, SK_Nyx_Active, SK_Nyx_Passive_1, SK_Nyx_Passive_2)

namespace {
class HeroNyx : public BaseHero {
  static constexpr std::size_t kMostMown = 50;
  static constexpr float kReaperLeaves = 1;  // seconds

  KitSkill<SK_Nyx_Active> reaper{*this};
  KitSkill<SK_Nyx_Passive_1> splitShot{*this};
  KitSkill<SK_Nyx_Passive_2> darkness{*this};
  bool hasDarknessFallen = false;

  void CastSkill() override { Start(LetReaperMow({0, object.World().y})); }
  Routine LetReaperMow(Vec2 place) {
    PlaySfx("sfx_dark");
    const Ref<BaseEffect> shown = EffectController::Instance()->SpawnFx("effects/reaper", place);
    // Seconds between swings: a rate of 2 gives .5. The rate must be above 0, as it divides here.
    const float rest = 1 / reaper->reaperAttackPerSecond;
    for (int swings = CountHits(reaper->duration, rest); swings > 0; --swings) {
      co_await Seconds(rest);
      PlaySfx("sfx_hero_blade");
      Mow(place);
    }
    // The clip needs the following wait to play out; hiding the reaper at once would cut it off.
    shown->object.Get<Clips>().Play("leave");
    co_await Seconds(kReaperLeaves);
    shown->object.Hide();
  }
  void Mow(Vec2 place) {
    AttackData attack = SkillAttack(reaper, reaper->reaperDamageMultiply);
    attack.critType = AttackCritType::Critable;
    // Kept in a list so that the enemies rolled for below are the same ones the swing was aimed
    // at, 50 at most.
    const Enemies mown = EnemiesWithin(place, reaper->reaperAttackRange, kMostMown);
    HitAll(mown, attack, "effects/sword_cut");
    // Comes after the blow, so health lost to this swing counts towards the threshold.
    for (const Ref<BaseUnit>& enemy : mown)
      if (IsReady(*enemy) && chance.Roll(reaper->rateInstantDie)) {
        EffectController::Instance()->SpawnFx("effects/headshot", enemy->SeenMiddle());
        enemy->Die();
      }
  }
  // Whoever the blow has killed is ruled out first, so Die is not called on the dead. Health
  // exactly at percentHpInstantDie is low enough, while an enemy with immuneEffects above 0 is
  // spared.
  bool IsReady(const BaseUnit& enemy) const {
    return !enemy.IsDead() && enemy.object.Get<BaseEnemy>().type == EnemyType::NORMAL &&
           enemy.stats.immuneEffects <= 0 && enemy.HpPercent() <= reaper->percentHpInstantDie;
  }

  void ReleaseNormalAttack() override {
    // The chance is rolled when the callback runs after a hit, not when the shot leaves.
    const auto split = [this](BaseBullet& shot, BaseUnit& victim) {
      if (splitShot && chance.Roll(splitShot->rate)) SplitInThree(shot, victim, splitShot->damageMultiply);
    };
    Shoot(GetNormalAttackData(1), {.afterHit = split});
  }

  void OnInitModeDone() override {
    // Without the passive nothing is listened to, which is why OnCastleTakeDamage may use darkness
    // without testing it.
    if (darkness) Listen(EventID::CastleTakeDamage, *this, [this] { OnCastleTakeDamage(); });
  }
  void OnCastleTakeDamage() {
    if (hasDarknessFallen || BaseCastle::Instance()->HpPercent() > darkness->castleHpTrigger) return;
    // Set before the strike and the buffs, so that another castle event raised meanwhile finds it
    // already done.
    hasDarknessFallen = true;
    PlaySfx("sfx_dark");
    CameraController::Instance()->AddShake(CameraShakeType::Heavy);
    HitAll(GameController::Instance()->GetEnemies(), SkillAttack(darkness, darkness->damageMultiply),
           "effects/sword_cut");
    for (const Ref<BaseUnit>& hero : GameController::Instance()->mode->heroes)
      hero->buffController->TakeBuffs(darkness.Effects().buffs);
  }
};
COMPONENT(HeroNyx)
}  // namespace
