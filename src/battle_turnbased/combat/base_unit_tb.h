// Everything that fights in a turn-based battle. The mode puts it in its place and gives it its turns; it attacks or,
// with full energy, casts its ultimate. What acts on all units goes through here: hits, healing, energy, effects. How
// it looks, moves and sounds is its figure's business (unit_figure_tb.h).
//   enemy->TakeAttack({.attacker = *this, .damageMultiply = 1.5f});
//   ally->GetHeal(stats.attackTB);
//   if (!enemy->IsDead() && enemy->HpPercent() < .3f) ...
#pragma once
#include "battle_turnbased/combat/effect_controllers_tb.h"
#include "data/units/team_data.h"

class BaseModeTB;
class UnitFigureTB;
struct HeroData;
using UnitsTB = std::vector<Ref<BaseUnitTB>>;

class BaseUnitTB : public Component {
public:
  static constexpr int kFullEnergy = 100;

  int battleId = 0;      // in this battle
  bool isTeamA = false;  // the player's side, which looks to the right
  int slotIndex = 0;     // 0 and 1 stand in front, 2 to 5 behind them
  bool isBigBoss = false;
  BattleHeroData battleData;
  const HeroData* heroData = nullptr;  // none for who is no hero
  FactionType factionType = FactionType::NONE;
  AttributeType attributeType = AttributeType::NONE;
  Ref<UnitFigureTB> figure;

  float hp = 0;
  int energy = 50;  // of 100
  Stats stats;      // as of the last ReloadStats
  BuffControllerTB buffController{*this};
  DebuffControllerTB debuffController{*this};
  DamageOverTimeControllerTB damageOverTimeController{*this};
  CrowdControlControllerTB ccController{*this};
  EffectOverTimeControllerTB effectOverTimeController{*this};

  float HpPercent() const { return stats.maxHpTB > 0 ? std::clamp(hp / stats.maxHpTB, 0.f, 1.f) : 0; }
  float EnergyPercent() const { return float(energy) / float(kFullEnergy); }
  bool IsDead() const { return HpPercent() <= 0; }
  bool IsFrontline() const { return slotIndex <= 1; }
  bool IsBackline() const { return !IsFrontline(); }
  virtual bool IsEnableSkill() const { return !ccController.IsSilent(); }
  bool IsEnableBasicAttack() const { return !ccController.Has(CrowdControlType::DISARM); }
  bool IsWeakerThan(FactionType attacker) const;
  bool IsAlly(const BaseUnitTB& other) const { return other.isTeamA == isTeamA; }  // itself too
  Vec2 Feet() const { return object.World(); }
  Vec2 GetCenterBodyPoint() const;  // what others aim at
  Vec2 TextPlace() const;           // beside it, where no face and no bar is

  virtual void Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle);
  virtual Routine TakeTurn();  // from the moment before it acts until it stands in its place again

  // ---- what others do to it
  virtual float TakeAttack(const AttackDataTB& attack);                      // the HP that it costs
  virtual float TakeDamage(const ProcessedAttackDataTB& hit, bool isShown);  // of a hit that is calculated already
  void Kill(const ProcessedAttackDataTB& hit);  // whatever HP are left; all hear of it, once
  void GetHeal(float value);
  void TakeBuffs(const std::vector<StatsAdjustmentDataTB>& buffs);
  void TakeDebuffs(const std::vector<StatsAdjustmentDataTB>& debuffs);
  virtual void TakeCCs(const std::vector<CrowdControlDataTB>& effects);
  void TakeDOTs(const std::vector<DamageOverTimeDataTB>& effects);
  void TakeEffectOverTime(const std::vector<EffectOverTimeDataTB>& effects);
  void CleanDebuffs();  // takes all but buffs from it, shields too
  virtual void ReceiveEnergy(int value);
  void LoseEnergy(int value);
  virtual bool IsImmuneToCC(const CrowdControlDataTB&) const { return false; }
  virtual bool IsImmuneToDebuff(const StatsAdjustmentDataTB&) const { return false; }

  // ---- stats
  void ReloadStats();  // after any change of what feeds them; HP stay as they are
  void AddModifier(const StatsModifier& modifier) { modifiers.push_back(modifier); }         // until the next reload
  virtual StatsModifiers GetModifierToAlly(const BaseUnitTB& /*ally*/) const { return {}; }  // itself included

  // ---- what it hears of the battle, dead or alive. An error in one of these stops nobody else. Hits, deaths and
  // ultimates reach the unit made last first.
  virtual void OnInitModeDone() {}  // everybody is there
  virtual void OnBeginNewRound() {}
  virtual void OnBeginTurn() {}                                   // its own
  virtual void OnAHeroEndTurn(const BaseUnitTB&) {}               // whose turn it was
  virtual void OnEndRound() {}                                    // only the living
  virtual void OnHeroTakeDamage(const ProcessedAttackDataTB&) {}  // anybody: the HP are gone, his death is not decided
  virtual void OnHeroDie(const ProcessedAttackDataTB&) {}         // anybody
  virtual void OnHeroUseUltimate(BaseUnitTB&) {}                  // anybody, just before it works
  virtual void BreakShield(EffectOverTimeType) {}                 // one of its own has ended
  virtual void ProcessCrowdControl(CrowdControlType) {}           // the first of its kind has landed

  // ---- for its mode and its figure
  void BeginTurn();
  void EndTurn();
  virtual bool MayRevive() const { return false; }           // its body stays in sight
  virtual std::vector<IconStatusTB> GetStatusIcons() const;  // status_icons.cpp

  FIELDS(isMelee)
  void OnCreate() override;

protected:
  Ref<BaseModeTB> mode;

  // ---- its normal attack: a melee unit runs to its target, others shoot from their place
  virtual Routine NormalAttack();
  virtual UnitsTB GetNormalAttackTargets();  // the weakest in front; behind when nobody is left there
  virtual void ReleaseNormalAttack();  // sound and energy, then the blow or the bullets; a second later it is over
  virtual void ReleaseBullet();        // one for each target, which hit a moment later
  virtual void ApplyNormalAttack(BaseUnitTB& target);  // now it hits
  virtual AttackDataTB GetNormalAttackData(const BaseUnitTB& target);
  void FireAt(BaseUnitTB& target, Vec2 from, float seconds);  // one bullet of a normal attack
  UnitsTB normalAttackTargets;

  // ---- its ultimate, which lasts as long as the routine
  virtual Routine BeginSkill() = 0;
  void ReleaseSkill();                     // pays its energy and tells all
  void Later(float seconds, Action step);  // in the time of the battle, also when this unit falls

  // ---- what its stats come from
  virtual void LoadPermanentModifiers();
  virtual Stats CalculateCurrentStats() const;  // from its table, level and modifiers
  StatsModifiers modifiers;                     // from which the stats were computed

  // ---- what a hit does to it
  virtual ProcessedAttackDataTB ProcessAttackData(const AttackDataTB& attack);
  virtual void AdjustEnergyByNormalAttack();
  virtual void AdjustEnergyByBeingHit(const ProcessedAttackDataTB& hit);
  float stackIncreaseSkillDamage = 0;           // what waiting with full energy adds to its next ultimate
  virtual bool CheatsDeath() { return false; }  // asked when its HP are gone; who says yes has given himself some
  virtual void Die();
  void Revive(float hpPercent);  // in its place again, with the energy that it had

private:
  bool isMelee = false;
  StatsModifiers ownModifiers;  // of what it wears and knows; they stay as they are
  bool hasDied = false;         // and all have heard of it

  Routine UseUltimate();
  float CalculateDamageTaken(const ProcessedAttackDataTB& hit, bool isShown);
  void ResetHarms();  // and the shields with them
  Routine TakeTicks(std::vector<AttackDataTB> ticks);
};
