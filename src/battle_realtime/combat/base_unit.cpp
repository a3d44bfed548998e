#include "battle_realtime/combat/base_unit.h"

#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/damage_over_time.h"
#include "battle_realtime/combat/sensor.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "engine/draw/view.h"
#include "engine/objects/clock.h"

namespace {
constexpr float kFlashSeconds = .1f;
constexpr float kFlashStrength = .8f;
constexpr float kFrozenStrength = .5f;
constexpr float kSoundRest = .1f;   // real seconds
constexpr float kBodyHeight = .5f;  // of a unit whose model does not say where its middle is
}  // namespace

float BaseUnit::HpPercent() const { return stats.maxHp > 0 ? std::clamp(hp / stats.maxHp, 0.f, 1.f) : 0; }

bool BaseUnit::IsStopUpdateBehaviour() const { return IsDead() || isPauseAction || ccController->IsDisableAction(); }

bool BaseUnit::IsInBattleField() const { return object.World().y < View::Top(); }

Vec2 BaseUnit::GetCenterBodyPoint() const {
  return centerBodyPoint ? centerBodyPoint->World() : object.World() + Vec2{0, kBodyHeight};
}

// ---- its life
void BaseUnit::Init(int unitId) {
  id = unitId;
  if (!buffController) FindParts();
}

void BaseUnit::FindParts() {
  buffController = object.Add<BuffController>();
  debuffController = object.Add<DebuffController>();
  dotController = object.Add<DamageOverTimeController>();
  ccController = object.Add<CrowdControlController>();
  speaker = object.Add<Speaker>();
  speaker->rest = kSoundRest;
  centerBodyPoint = object.FindPart("Center Body");
  const std::vector<Sensor*> sensors = object.FindBelow<Sensor>();
  if (!sensors.empty()) sensor = sensors.front();

  const std::vector<Puppet*> puppets = object.FindBelow<Puppet>();
  if (puppets.empty()) return;
  puppet = puppets.front();
  clips = puppet->object.Find<Clips>();
  if (!clips) return;
  clips->started.Connect(*this, [this](const std::string&) {
    if (ccController->IsFreeze()) PauseAnimation(true);  // what begins now stands still, too
  });
  clips->marked.Connect(*this, [this](const ClipMark& mark) { OnAnimationEventExecute(mark); });
  clips->ended.Connect(*this, [this](const std::string& clip) { OnAnimationComplete(clip); });
}

void BaseUnit::Active(Vec2 spawnPosition) {
  Renew();
  object.SetWorld(spawnPosition);
  Enable(true);  // it may have fallen while the battle was held
  object.Show();
}

void BaseUnit::Renew() {
  ResetEffects();
  ReloadStats();
  ResizeSensor();
  ShowFrozen(ccController->IsFreeze());
  currentState = UnitState::NONE;  // a puppet that shows again plays nothing: the next state begins anew
  target = {};
  isImmortal = isHide = false;
  hp = stats.maxHp;
  isPlayingAnimationAttack = false;
}

void BaseUnit::Die() {
  hp = 0;
  ActiveColliders(false);
  SwitchState(UnitState::DIE);
  PlaySfxDie();
  ResetEffects();
}

void BaseUnit::ResetEffects() {
  buffController->Reset();
  debuffController->Reset();
  dotController->Reset();
  ccController->Reset();
}

void BaseUnit::SwitchState(UnitState newState) {
  if (newState == currentState) return;
  currentState = newState;
  switch (newState) {
    case UnitState::IDLE: return BeginIdle();
    case UnitState::MOVE: return BeginMove();
    case UnitState::ATTACK: return BeginAttack();
    case UnitState::DIE: return BeginDie();
    case UnitState::NONE:
    case UnitState::RELAX:
    case UnitState::SPECIAL: return;
  }
}

void BaseUnit::SetTarget(BaseUnit& unit) {
  if (target && !target->IsDead() && target->object.Shown()) return;
  target = unit;
  SwitchState(UnitState::ATTACK);
}

void BaseUnit::PauseAction(bool isPause) {
  isPauseAction = isPause;
  PauseAnimation(isPause);
}

void BaseUnit::EndAll() {
  StopRoutines();
  ResetEffects();
  speaker->Silence();
  ShowFrozen(false);  // a flash may have been cut short
}

void BaseUnit::ReleaseSkill() { PostEvent(EventID::UseActiveSkill, battleId); }

// ---- stats
void BaseUnit::ReloadStats() {
  modifiers.clear();
  LoadStaticModifiers();
  LoadDynamicModifiers();
  stats = CalculateCurrentStats();
}

void BaseUnit::LoadDynamicModifiers() {
  buffController->RemainModifiers();
  debuffController->RemainModifiers();
}

void BaseUnit::AddConstantBuff(const StatsModifier& buff) {
  constantBuffs.push_back(buff);
  ReloadStats();
}

void BaseUnit::ResizeSensor() {
  if (sensor) sensor->Resize(stats.attackRange);
}

// ---- looks and sounds
void BaseUnit::PlayAnimationIdle() {
  if (!clips || IsDead() || animIdle.empty() || clips->Current() == animIdle) return;
  clips->Play(animIdle, {.loop = true});
}

void BaseUnit::PauseAnimation(bool isPause) {
  if (clips) clips->Hold(!IsDead() && (isPause || ccController->IsFreeze()));
}

void BaseUnit::FlashColor(Color color) {
  if (puppet && object.Shown() && flashLimit.Allows()) Start(FlashRoutine(color));
}

Routine BaseUnit::FlashRoutine(Color color) {
  for (float time = 0; time < kFlashSeconds; time += Time::frame) {
    puppet->flash = {color, time / kFlashSeconds * kFlashStrength};
    co_await NextFrame();
  }
  ShowFrozen(ccController->IsFreeze());
}

void BaseUnit::ShowFrozen(bool isFrozen) {
  if (puppet) puppet->flash = isFrozen ? Flash{Color::Named("tarn"), kFrozenStrength} : Flash{};
}

void BaseUnit::ShowTextStatus(const std::string& content) {
  EffectController::Instance()->ShowTextStatus(SeenMiddle(), content);
}

void BaseUnit::PlaySfx(const std::string& sound) {
  if (!GameController::IsIdleFight()) speaker->PlayOnce(sound);
}
