#include "social/guild/guild_boss_tb.h"

#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "data/skills/skill_data_tb.h"
#include "data/units/guild_boss_data.h"
#include "social/guild/guild_common.h"

COMPONENT(GuildBossTB)

void GuildBossTB::Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) {
  isBigBoss = true;
  factionType = GuildDatabase::GetTodayFaction();
  LogDetail("TodayGuildBossFaction=" + NameOf(factionType));
  BaseUnitTB::Init(slot, isInTeamA, battle);
}

float GuildBossTB::TakeDamage(const ProcessedAttackDataTB& hit, bool) {
  totalDamageTaken += hit.damage;  // first: who hears of the hit may end the battle
  const float taken = BaseUnitTB::TakeDamage(hit, true);
  if (const int rages = GuildRules().GetBossRageCount(totalDamageTaken); rages > curRages) {
    curRages = rages;
    ReloadStats();
    EffectController::Instance()->SpawnFx("effects/anger", object);
  }
  return taken;
}

void GuildBossTB::LoadPermanentModifiers() {
  AddModifier({StatsModifierType::CC_RESISTANCE_TB, 1});
  if (curRages > 0)
    AddModifier({StatsModifierType::ATTACK_PERCENT_TB, GuildRules().bossPowerData.at(std::size_t(curRages)).atkBonus});
}

Stats GuildBossTB::CalculateCurrentStats() const {
  return StatsUtils::CalculateGuildBossStats(*GameData::staticData.guildBoss, modifiers);
}

Routine GuildBossTB::BeginSkill() {
  co_await figure->PlayUntil("cast", "skill");
  if (IsDead()) co_return;
  ReleaseSkill();
  const UnitsTB targets =
      mode->GetRandomAliveHeroes(true, GameData::staticData.guildBoss->GetUltimate(factionType).targets);
  if (targets.empty()) co_return;
  for (const Ref<BaseUnitTB>& target : targets) {
    target->TakeAttack(GetUltimateAttack());
    target->figure->SpawnImpact(figure->impactSkill);
  }
  figure->PlaySfx(figure->sfxUltimateImpact);
  co_await Seconds(.5f);
}

AttackDataTB GuildBossTB::GetUltimateAttack() {
  const UltimateTB& skill = GameData::staticData.guildBoss->GetUltimate(factionType);
  AttackDataTB attack{
      .attacker = *this, .attackType = AttackTypeTB::ACTIVE_SKILL, .damageMultiply = skill.damageMultiply};
  for (const auto& harm : skill.damageOverTime)
    attack.damageOverTime.push_back(
        {*this, AttackTypeTB::ACTIVE_SKILL, harm.type, int(harm.duration), harm.value, harm.chance, harm.maxStacks});
  for (const auto& control : skill.crowdControl)
    attack.crowdControl.push_back({*this, control.type, int(control.duration), control.chance});
  return attack;
}
