#include "battle_realtime/units/castle_skills.h"

#include "battle_realtime/combat/stats_adjustments.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/castle.h"
#include "data/units/static_unit_data.h"

RECORDS(CastleSkills, PS_Castle_Immortal, PS_Castle_ReduceDamage, PS_Castle_Shield, PS_Castle_LoseEnemyHP)

namespace {
constexpr float kStep = .5f;  // seconds
constexpr float kFewHp = .25f;
constexpr float kWallTop = 1.4f;  // from the castle's place

template <class Skill>
void Keep(const Skill*& place, const BaseSkillData& skill) {
  if (const auto* found = dynamic_cast<const Skill*>(&skill)) place = found;
}
}  // namespace

void BaseCastle::LoadSkills() {
  const CastleData& castle = GameData::staticData.units->castle;
  for (std::size_t index = 0; index < castle.skills.size(); ++index) {
    if (battleData.level < castle.GetLevelUnlockSkill(int(index))) continue;
    const BaseSkillData& skill = castle.skills[index].At(1);
    skills.push_back(&skill);
    Keep(skillImmortal, skill);
    Keep(skillReduceDamage, skill);
    Keep(skillShield, skill);
    Keep(skillLoseEnemyHp, skill);
  }
}

void BaseCastle::StartSkills() {
  isImmortalSpent = false;
  shield = secondsUnhurt = 0;
  maxShield = skillShield ? stats.maxHp * skillShield->shieldValue : 0;
  if (skillShield) Start(RoutineCreateShield());
  if (skillLoseEnemyHp) Start(RoutineLoseEnemyHP());
}

bool BaseCastle::IsSpent(const BaseSkillData& skill) const { return &skill == skillImmortal && isImmortalSpent; }

// ---- shield
Routine BaseCastle::RoutineCreateShield() {
  for (;;) {
    co_await Seconds(kStep);
    if (isPause) continue;
    secondsUnhurt += kStep;
    if (secondsUnhurt < skillShield->interval) continue;
    secondsUnhurt = 0;
    shield = maxShield;
    changed();
  }
}

float BaseCastle::PassShield(float damage) {
  const float absorbed = std::min(shield, damage);
  shield -= absorbed;
  return damage - absorbed;
}

// ---- immortality
bool BaseCastle::MayTurnImmortal() const { return skillImmortal && !isImmortalSpent && HpPercent() <= kFewHp; }

void BaseCastle::TurnImmortal() {
  hp = std::max(hp, 1.f);
  isImmortalSpent = isImmortal = true;
  const Ref<BaseEffect> blessing = EffectController::Instance()->SpawnFx("effects/blessing", object, {0, kWallTop});
  const StatsModifier healing{StatsModifierType::REGEN_HP_BY_PERCENT_MAX_HP, skillImmortal->percentHpRegenPerSecond};
  buffController->TakeBuffs({{.attacker = *this, .modifier = healing, .duration = skillImmortal->duration}});
  After(InHalfSeconds(skillImmortal->duration), [this, blessing] {
    isImmortal = false;
    blessing->object.Hide();
  });
}

// ---- enemies
Routine BaseCastle::RoutineLoseEnemyHP() {
  for (;;) {
    co_await Seconds(float(skillLoseEnemyHp->interval));
    if (!isPause && !isEndMode) HurtEnemies();
  }
}

void BaseCastle::HurtEnemies() {
  for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies())
    if (enemy->stats.immuneEffects <= 0)
      enemy->TakeDirectDamage(*this,
                              {.damage = enemy->stats.maxHp * skillLoseEnemyHp->percentLostHp, .isShowDamage = false});
}
