// The one enemy of a guild's battle. Nothing controls him, and the more he is hurt, the harder he hits.
#pragma once
#include "battle_turnbased/combat/base_unit_tb.h"

class GuildBossTB : public BaseUnitTB {
public:
  float totalDamageTaken = 0;  // as it was dealt, before shields
  int curRages = 0;

  void Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) override;
  float TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) override;

private:
  void LoadPermanentModifiers() override;
  Stats CalculateCurrentStats() const override;
  Routine BeginSkill() override;
  AttackDataTB GetUltimateAttack();
};
