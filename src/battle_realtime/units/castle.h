// What the player defends: the wall at the lane's lower end. Its HP decide the battle, its MP pay for skills.
//   castle.battleData = DynamicValue::Instance().playerTeamData.castle;
//   castle.Init(0);
//   castle.Renew();
//   castle.OnInitModeDone({turret, hero, hero});     once all who fight on it are there
#pragma once
#include "battle_realtime/combat/base_unit.h"
#include "data/units/battle_data.h"
#include "engine/ui/image.h"

struct BaseSkillData;
struct PS_Castle_Immortal;
struct PS_Castle_LoseEnemyHP;
struct PS_Castle_ReduceDamage;
struct PS_Castle_Shield;

class BaseCastle : public BaseUnit {
public:
  static Ref<BaseCastle> Instance();  // of this battle

  BattleCastleData battleData;
  float mp = 0;
  float bonusMpRegenPercent = 0, bonusHpRegenPercent = 0;  // from heroes' passives, as fractions
  bool isPause = false;                                    // its mode's: nothing comes back
  bool isEndMode = false;                                  // ... and no more hits count
  Signal<> changed;                                        // HP, MP or shield
  Signal<> fallen;                                         // the battle is lost

  float MpPercent() const;  // 0 to 1
  void AdjustMp(float value);
  void AdjustMpPercent(float percent) { AdjustMp(stats.maxMp * percent); }
  void AdjustHp(float value);
  void AdjustHpPercent(float percent) { AdjustHp(stats.maxHp * percent); }

  // ---- what it does by itself (castle_skills.cpp)
  const std::vector<const BaseSkillData*>& Skills() const { return skills; }  // those that its level has opened
  bool IsSpent(const BaseSkillData& skill) const;                             // it does not come again in this battle
  bool HasShieldSkill() const { return skillShield; }
  float ShieldPercent() const { return maxShield > 0 ? shield / maxShield : 0; }

  // Fills the MP for gems; more of them the further the player has come, none in a trial.
  int GetCostRechargeMp() const;
  bool RechargeMP();  // false when they are full or the gems are too few; players are told

  float Front() const;  // the world's y at which the lane ends
  Vec2 TurretPosition() const { return turretPosition->World(); }
  Vec2 HeroPosition(int slot) const { return heroPosition.at(std::size_t(slot))->World(); }

  // Takes in what the turret and the heroes give their castle, and begins with full HP and MP.
  void OnInitModeDone(const std::vector<Ref<BaseUnit>>& allies);

  void Init(int unitId) override;
  void Renew() override;
  void Die() override;
  void TakeAttack(const AttackData& attack) override;
  void TakeDamage(const ProcessedAttackData& hit, bool isShowDamage) override;
  void FlashColor(Color color) override;

  FIELDS_OF(BaseUnit, masonry, turretPosition, heroPosition)

protected:
  void LoadStaticModifiers() override;
  Stats CalculateCurrentStats() const override { return StatsUtils::CalculateCastleStats(level, modifiers); }
  ProcessedAttackData ProcessAttackData(const AttackData& attack) override;
  void UpdateHpUI() override { changed(); }

private:
  Ref<Image> masonry;  // the picture of what is hit
  Ref<Object> turretPosition;
  std::vector<Ref<Object>> heroPosition;  // by the line-up's slots
  float allyBuffMaxHp = 0, allyBuffMaxMp = 0, allyBuffDef = 0;

  std::vector<const BaseSkillData*> skills;
  const PS_Castle_Immortal* skillImmortal = nullptr;  // each of these is none while it is locked
  const PS_Castle_ReduceDamage* skillReduceDamage = nullptr;
  const PS_Castle_Shield* skillShield = nullptr;
  const PS_Castle_LoseEnemyHP* skillLoseEnemyHp = nullptr;
  bool isImmortalSpent = false;
  float shield = 0, maxShield = 0;  // HP
  float secondsUnhurt = 0;          // since the last hit

  bool IsLobby() const;  // behind the home screen it is only looked at
  bool MayFall() const;
  void Collapse();
  void LogStats(const char* line) const;
  Routine RoutineRegenMp();
  Routine RoutineRegenHp();

  void LoadSkills();
  void StartSkills();
  Routine RoutineCreateShield();
  float PassShield(float damage);  // what it does not take
  bool MayTurnImmortal() const;
  void TurnImmortal();
  Routine RoutineLoseEnemyHP();
  void HurtEnemies();
};
