#include "battle_realtime/turrets/base_turret.h"

#include "battle_realtime/combat/sensor.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/event_dispatcher.h"
#include "core/facing.h"
#include "core/ids/event_id.h"
#include "data/modes/dynamic_value.h"
#include "data/units/static_unit_data.h"

COMPONENT(BaseTurret)

namespace {
constexpr float kTapSeconds = 2;
constexpr float kIdleCheckSeconds = 3;  // without auto fire: how long it goes on where the player last aimed
constexpr float kBelowTop = 1;          // so far below the screen's upper edge its reach ends
constexpr char kAttackClip[] = "attack";
constexpr double kForever = std::numeric_limits<double>::infinity();
}  // namespace

void BaseTurret::OnCreate() {
  BasePlayer::OnCreate();
  Listen(EventID::ToggleAutoFire, *this, [this](bool isOn) {
    isAuto = isOn;
    if (!isOn && !IsUsingSkill()) Rest();
  });
}

void BaseTurret::Init(int unitId) {
  const DynamicValue& battle = DynamicValue::Instance();
  battleData = battle.playerTeamData.turret.value_or(BattleTurretData());
  quality = battleData.quality;
  isAuto = battle.isAutoFire || GameController::IsIdleFight();
  BasePlayer::Init(unitId);
}

void BaseTurret::Active(Vec2 spawnPosition) {
  BasePlayer::Active(spawnPosition);
  ResizeSensor();  // it goes by its place
  Rest();
}

const std::vector<SkillLevels>& BaseTurret::Skills() const {
  return GameData::staticData.units->GetTurretData(TurretID(id))->skills;
}

void BaseTurret::LoadStaticModifiers() {
  BasePlayer::LoadStaticModifiers();
  modifiers += battleData.GetModifiers();
}

Stats BaseTurret::CalculateCurrentStats() const {
  return StatsUtils::CalculateTurretStats(TurretID(id), quality, level, modifiers);
}

void BaseTurret::ResizeSensor() {
  sensor->Resize((Vec2{View::camera.x, View::Top() - kBelowTop} - GetCenterBodyPoint()).Length());
}

// ---- each frame
void BaseTurret::OnFrame() {
  if (IsDead()) return;  // not in a battle yet
  AimAt(aimPoint);
  if (!IsUsingSkill()) UpdateAttack();
}

void BaseTurret::AimAt(Vec2 point) {
  aimPoint = point;
  puppet->aim = AngleFromUp(point - puppet->PartPlace(weapon));
}

void BaseTurret::UpdateAttack() {
  if (Time::now >= manualAimEnds) isManualAim = false;
  if (isManualAim) {
    isFiring = true;
  } else if (isFiring) {
    AutoAttack();
    TrackingIdle();
  } else if (isAuto) {
    FindNextTarget();
  }
  isFiring ? Fire() : CeaseFire();
}

void BaseTurret::Fire() {
  if (!HasPassed(lastTimeAttack, stats.AttackRate())) return;
  lastTimeAttack = Time::now;
  BeginAttack();
}

void BaseTurret::BeginAttack() {
  clips->Play(kAttackClip, {.loop = false, .speed = CalculateTimeScaleAttack(kAttackClip)});
}

void BaseTurret::Rest() {
  target = {};
  isFiring = isManualAim = false;
  aimPoint = GetCenterBodyPoint() + Vec2{0, 1};
  PlayAnimationIdle();
}

// ---- by itself
void BaseTurret::AutoAttack() {
  if (!isAuto) return;
  if (!IsTargetInReach()) {
    target = {};
    FindNextTarget();
  }
  if (!target) return Rest();
  aimPoint = target->GetCenterBodyPoint();
}

void BaseTurret::FindNextTarget() {
  target = FindNearestTarget();
  if (!target) return;
  isFiring = true;
  AimAt(target->GetCenterBodyPoint());  // at once, or a beam's first flash goes where it pointed before
}

void BaseTurret::TrackingIdle() {
  if (isAuto || !HasPassed(lastTimeManualAim, kIdleCheckSeconds)) return;
  lastTimeManualAim = Time::now;
  if (nearbyEnemies.empty()) Rest();
}

// ---- by the player
void BaseTurret::ManualAim(Vec2 point, TurretAim aim) {
  if (IsUsingSkill()) return;
  target = {};
  isFiring = isManualAim = true;
  lastTimeManualAim = Time::now;
  manualAimEnds = aim == TurretAim::TAP ? Time::now + kTapSeconds : kForever;
  aimPoint = point;
}

void BaseTurret::StopManualAim() {
  isManualAim = false;
  lastTimeManualAim = Time::now;
}
