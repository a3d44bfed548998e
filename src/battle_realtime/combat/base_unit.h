// Everything that fights in a real-time battle: castle, turret, heroes, enemies. It holds HP and stats, what changes
// them for a while, a state, and the puppet that shows it. The families say how they move, attack and compute their
// stats.
//   unit.Init(7);                      once for each object
//   unit.level = 12;
//   unit.Active({0, 6.6f});            as often as it comes back: with full HP and without effects
//   unit.TakeAttack(attacker.GetNormalAttackData(1));
#pragma once
#include "battle/flash_limit.h"
#include "battle_realtime/combat/attack_data.h"
#include "engine/animation/clips.h"
#include "engine/animation/puppet.h"
#include "engine/objects/clock.h"
#include "engine/sound/speaker.h"

class BuffController;
class CrowdControlController;
class DamageOverTimeController;
class DebuffController;
class Sensor;

ENUM(UnitState, NONE, IDLE, MOVE, ATTACK, DIE, RELAX, SPECIAL)

// The marks over a unit that tell what its stats do.
ENUM(EffectBarType, BUFF_ATTACK, BUFF_CRIT, BUFF_DEFENSE, BUFF_SPEED, DEBUFF_ATTACK, DEBUFF_DEFENSE, DEBUFF_SPEED)

class BaseUnit : public Component {
public:
  int battleId = 0;  // in this battle
  int id = 0;        // of the hero, turret or enemy in its table
  int level = 1;
  float hp = 0;
  Stats stats;              // as of the last ReloadStats
  bool isImmortal = false;  // loses no HP and never counts as dead
  bool isHide = false;      // it has vanished for a moment: nobody aims at it
  UnitState currentState = UnitState::NONE;
  Ref<BaseUnit> target;
  Ref<BuffController> buffController;
  Ref<DebuffController> debuffController;
  Ref<DamageOverTimeController> dotController;
  Ref<CrowdControlController> ccController;

  float HpPercent() const;  // 0 to 1
  bool IsDead() const { return !isImmortal && HpPercent() <= 0; }
  virtual bool IsStopUpdateBehaviour() const;  // dead, stunned or paused: it neither moves nor attacks
  virtual bool IsInBattleField() const;        // on the screen; nothing hits what has not come yet
  Vec2 GetCenterBodyPoint() const;             // what others aim at
  virtual Vec2 SeenMiddle() const { return GetCenterBodyPoint(); }  // where its picture is, for what shows on it

  // ---- its life
  virtual void Init(int unitId);
  virtual void Active(Vec2 spawnPosition);
  virtual void Deactive() { object.Hide(); }
  virtual void Renew();
  virtual void Die();
  virtual void SwitchState(UnitState newState);  // nothing when it is in that state already
  void SetTarget(BaseUnit& unit);  // keeps one that still lives; else it attacks the new one; not used yet
  void PauseAction(bool isPause);
  void EndAll();  // the battle is over: also what it has begun earlier, as a skill that lasts, goes no further
  virtual void ReleaseSkill();  // tells the battle; each kit goes on from here

  // ---- stats
  void ReloadStats();  // after any change of what feeds them; HP stay as they are
  void AddModifier(const StatsModifier& modifier) { modifiers.push_back(modifier); }  // until the next reload
  void AddConstantBuff(const StatsModifier& buff);                                    // for the whole battle

  // ---- attacks (base_unit_damage.cpp)
  virtual AttackData GetNormalAttackData(float damageMultiply);
  virtual void TakeAttack(const AttackData& attack);
  // Damage that only defence and damage reduction lower. The flags are for those who are told.
  struct DirectDamage {
    float damage = 0;
    bool isCrit = false, isIgnoreDefense = false, isShowDamage = true;
  };
  virtual void TakeDirectDamage(BaseUnit& attacker, const DirectDamage& direct);
  virtual void TakeDamageOverTime(const ProcessedAttackData& tick);
  virtual void TakeDamage(const ProcessedAttackData& hit, bool isShowDamage);
  virtual void ProcessCrowdControl(CrowdControlType type, float value);  // the first of its kind has landed
  virtual void RemoveCrowdControl(CrowdControlType type);                // ... the last one has run out
  virtual void KnockBack(float /*range*/, float /*seconds*/) {}
  virtual void Stun() {}
  virtual void Paralyze() {}
  virtual void Freeze();

  // ---- who is in its reach
  virtual void OnUnitEnterSensor(BaseUnit&) {}
  virtual void OnUnitExitSensor(BaseUnit&) {}

  // ---- looks and sounds
  virtual void PlayAnimationIdle();
  void PauseAnimation(bool isPause);  // stops its clips or lets them go on; who is frozen stays still, who dies falls
  virtual void FlashColor(Color color);
  virtual void ActiveStatusEffect(EffectBarType /*icon*/, bool /*isActive*/) {}
  void ShowTextStatus(const std::string& content);  // not used yet
  void PlaySfx(const std::string& sound);           // the same one not twice in a moment

  FIELDS(animIdle, eventAttack)

protected:
  std::string animIdle = "idle";
  std::string eventAttack = "attack";  // the clips' mark at which a normal attack is released
  bool isPlayingAnimationAttack = false;
  bool isPauseAction = false;
  StatsModifiers modifiers;  // from which the stats were computed
  Ref<Puppet> puppet;        // none for what has no body that moves
  Ref<Clips> clips;
  Ref<Sensor> sensor;  // its reach

  // More than so many seconds after that time. Sums of frames are never exact, and no battle may gain a frame by it.
  static bool HasPassed(double time, float seconds) { return Time::now - time > double(seconds) + 1e-4; }

  // How long lasts what is looked at twice a second.
  static float InHalfSeconds(float seconds) { return std::ceil(seconds * 2) / 2; }

  virtual void LoadStaticModifiers() { modifiers = constantBuffs; }
  virtual void LoadDynamicModifiers();
  virtual Stats CalculateCurrentStats() const = 0;  // from its table, level and modifiers

  virtual void BeginIdle() { PlayAnimationIdle(); }
  virtual void BeginMove() {}
  virtual void BeginAttack() {}
  virtual void BeginDie() {}
  virtual void PlayAnimationTakeHit() {}
  virtual void ResizeSensor();
  virtual void ActiveColliders(bool /*isActive*/) {}
  virtual void PlaySfxDie() {}
  virtual void OnAnimationEventExecute(const ClipMark&) {}
  virtual void OnAnimationComplete(const std::string& /*clip*/) {}

  virtual ProcessedAttackData ProcessAttackData(const AttackData& attack);
  static bool RollCrit(const AttackData& attack);
  static float CritFactor(const Stats& attacker) { return attacker.critDamage + 2; }
  float AdjustDamageByDefense(float damage, float defensePierce) const;
  virtual float AdjustDamageByEnemyType(float damage, const Stats& /*attacker*/) const { return damage; }
  float AdjustDamageByCC(float damage, const Stats& attacker) const;
  float AdjustDamageByReduceTakenDamage(float damage) const { return damage * (1 - stats.reduceDamageTaken); }
  virtual void ShowTextDamage(const ProcessedAttackData&) {}
  virtual void ShowEffectTakeCrit() {}
  virtual void UpdateHpUI() {}

  FlashLimit flashLimit;

private:
  Ref<Object> centerBodyPoint;
  Ref<Speaker> speaker;
  StatsModifiers constantBuffs;

  void FindParts();
  void ResetEffects();
  void ShowFrozen(bool isFrozen);
  Routine FlashRoutine(Color color);
};
