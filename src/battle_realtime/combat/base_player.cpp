#include "battle_realtime/combat/base_player.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/static_value.h"
#include "data/modes/dynamic_value.h"

namespace {
constexpr float kMostDistance = 1000;  // squared
}  // namespace

void BasePlayer::OnCreate() {
  Listen(EventID::EnemyTakeDamage, *this, [this](const ProcessedAttackData& hit) {
    if (hit.attacker.Get() != this) return;
    totalDamageDealt += hit.damage;
    OnOwnHit(hit);
  });
  Listen(EventID::EnemyDieByAttacker, *this, [this](const ProcessedAttackData& hit) {
    if (hit.attacker.Get() == this) OnOwnKill(hit);
    OnAnyKill(hit);
  });
  Listen(EventID::UseActiveSkill, *this, [this](int user) { OnUnitUseActiveSkill(user); });
  Listen(EventID::InitModeDone, *this, [this] { OnInitModeDone(); });
  Listen(EventID::EnemyDie, *this, [this](Ref<BaseUnit> enemy) { RemoveNearbyEnemy(*enemy); });
}

void BasePlayer::Renew() {
  BaseUnit::Renew();
  isImmortal = true;  // enemies hit the castle, never those who stand on it
  nearbyEnemies.clear();
}

void BasePlayer::LoadStaticModifiers() {
  BaseUnit::LoadStaticModifiers();
  const DynamicValue& battle = DynamicValue::Instance();
  modifiers += battle.playerTeamData.GetModifiers();
  if (!battle.isPowerUpWatchAds) return;
  AddModifier({StatsModifierType::ATTACK_PERCENT, StaticValue::POWER_UP_ADS_ATTACK});
  AddModifier({StatsModifierType::CRIT_RATE, StaticValue::POWER_UP_ADS_CRIT_RATE});
}

// ---- skills
const std::vector<SkillLevels>& BasePlayer::Skills() const {
  static const std::vector<SkillLevels> none;
  return none;
}

const BaseActiveSkillData* BasePlayer::ActiveSkill() const {
  return dynamic_cast<const BaseActiveSkillData*>(
      FindSkill([](const BaseSkillData& skill) { return skill.IsActiveSkill(); }));
}

const BaseSkillData* BasePlayer::FindSkill(bool (*fits)(const BaseSkillData&)) const {
  const std::vector<SkillLevels>& skills = Skills();
  for (std::size_t index = 0; index < skills.size(); ++index) {
    const int skillLevel = SkillUtils::GetSkillLevel(int(index), level, quality);
    if (skillLevel > 0 && fits(skills[index].At(skillLevel))) return &skills[index].At(skillLevel);
  }
  return nullptr;
}

// ---- who is near
void BasePlayer::OnUnitEnterSensor(BaseUnit& unit) {
  RemoveNearbyEnemy(unit);
  nearbyEnemies.push_back(unit);
}

void BasePlayer::RemoveNearbyEnemy(const BaseUnit& unit) {
  std::erase_if(nearbyEnemies, [&](const Ref<BaseUnit>& near) { return near.Get() == &unit; });
}

Ref<BaseUnit> BasePlayer::FindNearestTarget() const {
  Ref<BaseUnit> nearest;
  float distance = kMostDistance;
  for (const Ref<BaseUnit>& enemy : nearbyEnemies) {
    const Vec2 way = enemy->GetCenterBodyPoint() - GetCenterBodyPoint();
    const float away = way.Dot(way);
    if (away >= distance || enemy->isHide) continue;
    nearest = enemy;
    distance = away;
  }
  return nearest;
}

bool BasePlayer::IsTargetInReach() const {
  return target && !target->IsDead() && !target->isHide && target->object.Shown() &&
         std::find(nearbyEnemies.begin(), nearbyEnemies.end(), target) != nearbyEnemies.end();
}

// ---- attacks
float BasePlayer::CalculateTimeScaleAttack(const std::string& clip) const {
  return clips->Length(clip) * stats.attackPerSecond;
}

void BasePlayer::OnAnimationEventExecute(const ClipMark& mark) {
  if (mark.name == eventAttack) ReleaseNormalAttack();
}

void BasePlayer::ReleaseNormalAttack() { Shoot(GetNormalAttackData(1)); }
