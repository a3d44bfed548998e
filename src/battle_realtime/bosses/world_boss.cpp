#include "battle_realtime/bosses/world_boss.h"

#include <cmath>

#include "battle_realtime/combat/sensor.h"
#include "core/debug_custom.h"
#include "core/effects/effect_controller.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"

COMPONENT(WorldBossRobot)

namespace {
constexpr char kRockets[] = "rockets";  // its clip
constexpr float kSecondsBetweenRockets = 20;
constexpr float kDamageForRage = 300'000;  // one stack each
constexpr float kAttackOfRage = .075f;     // a share more for each stack
constexpr float kSecondsBetweenRages = 5;
constexpr float kBeamSway = .8f, kBeamPace = 2.2f;  // world units to both sides; radians a second
constexpr float kBeamDamage = .5f, kRocketDamage = 1.5f, kBigRocketDamage = 2.5f;  // in hits
}  // namespace

int WorldBossRobot::RageStacks() const { return int(float(totalTakenDamage) / kDamageForRage); }

// ---- down the lane, where nobody can hit it yet
void WorldBossRobot::Active(Vec2 spawnPosition) {
  scaleAttack = 0;
  FlyingBoss::Active(spawnPosition);
  totalTakenDamage = rage = 0;
  lastRockets = Time::real;
  Vanish(true);
  sensor->object.Show();
}

void WorldBossRobot::OnUnitEnterSensor(BaseUnit& unit) {
  Vanish(false);
  statusBar->object.Hide();
  PostEvent(EventID::BeginTimer);
  FlyingBoss::OnUnitEnterSensor(unit);
}

// ---- what it takes
void WorldBossRobot::TakeDamage(const ProcessedAttackData& hit, bool isShowDamage) {
  totalTakenDamage += std::int64_t(std::max(hit.damage, 0.f));
  hp = stats.maxHp + std::max(hit.damage, 0.f);  // it has all of them again after the hit
  FlyingBoss::TakeDamage(hit, isShowDamage);
  if (!HasPassed(lastRage, kSecondsBetweenRages)) return;
  lastRage = Time::now;
  rage = RageStacks();
  ReloadStats();
  DebugCustom::LogFormat("[WorldBoss] Reload - Rage={0} - Attacks={1}", rage, stats.attack);
}

void WorldBossRobot::LoadStaticModifiers() {
  FlyingBoss::LoadStaticModifiers();
  AddModifier({StatsModifierType::ATTACK_PERCENT, float(RageStacks()) * kAttackOfRage});
  if (scaleAttack > 0) AddModifier({StatsModifierType::SCALE_ATTACK, scaleAttack});
}

// ---- its attacks
bool WorldBossRobot::IsSpecialDue() const { return Time::Reached(Time::real, lastRockets + kSecondsBetweenRockets); }

void WorldBossRobot::BeginSpecial() { clips->Play(kRockets, {.loop = false}); }

void WorldBossRobot::OnAttackDone(const std::string& clip) {
  FlyingBoss::OnAttackDone(clip);
  if (clip != kRockets) return;
  lastRockets = Time::real;
  BeginTurnsAnew();  // with the beam
  FlyOn();
}

void WorldBossRobot::OnAnimationEventExecute(const ClipMark& mark) {
  FlyingBoss::OnAnimationEventExecute(mark);
  if (mark.name == "beam") {
    beam->object.Show();
    PlaySfx(sfxBeam);
  }
  if (mark.name == "burn") {
    HitCastle(kBeamDamage, CameraShakeType::Medium);
    EffectController::Instance()->SpawnImpact("effects/burning_hit", BeamEnd());
  }
  if (mark.name == "beamEnd") beam->object.Hide();
  if (mark.name == "rocket") Fire(rocket, rocketRack, kRocketDamage);
  if (mark.name == "bigRocket") Fire(rocket, rocketRack, kBigRocketDamage);
}

// ---- the beam
Vec2 WorldBossRobot::BeamEnd() const { return AtWall() + Vec2{kBeamSway * float(std::sin(Time::now * kBeamPace)), 0}; }

void WorldBossRobot::OnFrame() {
  FlyingBoss::OnFrame();
  if (beam->object.Shown()) beam->Join(puppet->PartPlace(eyes), BeamEnd());
}

void WorldBossRobot::OnDisable() { beam->object.Hide(); }
