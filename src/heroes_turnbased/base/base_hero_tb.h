// A hero in turn-based battles, and the moves that kits are made of (hero_kit_tb.h). His table's "turnBasedSkills" have
// his numbers, his model in content/models/duel/heroes/ names his kit and says how it looks and sounds.
#pragma once
#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/camera_controller.h"

struct Odds {  // of an effect
  float chance = 1;
  int maxStacks = 1;
};

enum class Fall { STRAIGHT, SLANTED };  // slanted: from above his own side

class BaseHeroTB : public BaseUnitTB {
public:
  void Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) override;

  float TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) override;

  FIELDS_OF(BaseUnitTB, castSpeed)

protected:
  static constexpr int kWholeBattle = 99;  // turns

  // ---- his ultimate. It begins with one of the three ways to cast, in which he pays for it and takes his targets;
  // when there are some, CastSkill does the rest. His turn lasts as long as that routine.
  Routine BeginSkill() override { return Cast(); }
  Routine Cast();            // from where he stands
  Routine CastAtTarget();    // he chooses his targets first and runs to the first one; without any he pays nothing
  Routine CastFromCentre();  // of the field
  virtual UnitsTB GetActiveSkillTargets() { return Enemies(); }
  virtual bool NeedsTargets() const { return true; }  // no: CastSkill also runs without
  virtual Routine CastSkill() = 0;
  UnitsTB skillTargets;

  Wait PlayCast();  // until the moment in which it is released
  float SecondsToRelease() const;
  Routine Barrage();                        // his targets reel, unharmed, for the rest of his cast
  Routine Linger(float seconds);            // all is done: he is glad of it
  Routine CompleteSkill(float seconds);     // so much later he goes back to his place
  Routine Withdraw(CameraShakeType shake);  // the end of a blow at close quarters

  // ---- whom he means: the living
  UnitsTB Enemies() const { return mode->GetAliveHeroes(!isTeamA); }
  UnitsTB Allies() const { return mode->GetAliveHeroes(isTeamA); }  // himself too
  UnitsTB RandomEnemies(int count) const { return RandomOf(Enemies(), count); }
  UnitsTB FrontElseRandom(int count) const;  // all of their front line; without one, so many
  UnitsTB BackElseRandom(int count) const;   // so many of their back line; without one, of any
  UnitsTB FrontElseAll() const;
  UnitsTB BackElseAll() const;
  const UnitsTB& Team() const { return isTeamA ? mode->unitTeamA : mode->unitTeamB; }  // the fallen too
  Vec2 EnemyCentre() const { return mode->map->Centre(!isTeamA); }
  float Side() const { return isTeamA ? 1 : -1; }  // towards the enemy

  // ---- what he knows
  virtual void OnSurvivedHit(const ProcessedAttackDataTB&) {}  // also one that his shield has taken
  static bool IsMale(const BaseUnitTB& unit);
  int FrozenEnemies() const;
  bool Perk(int index) const;  // of his signature item, if he is one of those who have one
  bool IsMine(const ProcessedAttackDataTB& hit) const { return !IsDead() && hit.attacker.Get() == this; }
  bool FellTo(float hpPercent, bool& hasHappened) const;  // he lives, at or below it, for the first time

  // ---- what he gives, as lists for a hit or for TakeBuffs, TakeCCs ...
  StatsAdjustmentDataTB Change(StatsModifierType stat, float value, int turns,
                               Odds odds = {});  // a debuff's is negative
  CrowdControlDataTB Control(CrowdControlType type, int turns, float chance = 1);
  DamageOverTimeDataTB Dot(AttackTypeTB source, DamageOverTimeType type, int turns, float damageMultiply,
                           Odds odds = {});
  EffectOverTimeDataTB Lasting(EffectOverTimeType type, int turns, float value, Odds odds = {});
  void BuffAllies(const std::vector<StatsAdjustmentDataTB>& buffs);
  void ControlEnemies(const CrowdControlDataTB& control);  // each by his own chance
  static void HealAll(const UnitsTB& units, float value);

  // ---- hits
  virtual float UltimateBonus() const;         // the factor of his first perk
  AttackDataTB Ultimate(AttackDataTB attack);  // his, an ACTIVE_SKILL, and with that bonus on its damageMultiply
  float Strike(BaseUnitTB& target, const AttackDataTB& attack);  // with impactSkill; the HP that it costs
  void StrikeAll(const UnitsTB& targets, const AttackDataTB& attack);
  static void AttackAll(const UnitsTB& targets, const AttackDataTB& attack);                  // without it
  ProcessedAttackDataTB HpPercentHit(BaseUnitTB& victim, AttackTypeTB source, float damage);  // for TakeDamage

  // ---- looks
  void Launch(Vec2 from, Vec2 to, float seconds, float height = 0);              // his figure's bulletUltimate
  Wait Shoot(const UnitsTB& targets, float seconds, float height = 0);           // ... until it is there
  Wait Drop(const UnitsTB& targets, float seconds, Fall fall = Fall::STRAIGHT);  // ... from the sky to their feet
  BaseEffect& Fx(const std::string& model, Vec2 place) const;
  BaseEffect& Fx(const std::string& model, BaseUnitTB& unit, Vec2 away = {}) const;  // stays with him
  BaseEffect& FxFor(float seconds, const std::string& model, Vec2 place);            // one that would not end by itself
  void SetLook(Ref<BaseEffect>& look, bool isOn, const std::string& model, BaseUnitTB& unit) const;
  void Reel(const UnitsTB& targets, const std::string& effect) const;  // as if they were hit
  void ShowBlock() const;
  static void ShowLoss(const BaseUnitTB& unit, float hpLost, Color color);
  BaseEffect& Ray(const std::string& model, Vec2 from, Vec2 to) const;
  void ShakeCamera(CameraShakeType kind) const;
  void ShakeCamera(float strength, float seconds) const;
  void PlayRelease() { figure->PlaySfx(figure->sfxUltimateRelease); }  // sfxUltimateRelease, once more
  void PlayImpact(CameraShakeType shake = CameraShakeType::None);      // sfxUltimateImpact

  float castSpeed = 1;  // of his clip, which at 1 takes a second and releases half-way
};
