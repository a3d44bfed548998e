#include "battle_realtime/units/base_enemy.h"

#include <algorithm>
#include <array>

#include "battle_realtime/combat/base_bullet.h"
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/sensor.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/castle.h"
#include "battle_realtime/units/status_bar.h"
#include "core/audio_manager.h"
#include "core/camera_controller.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/pooling_controller.h"
#include "data/campaign/campaign_map.h"
#include "data/game_data.h"
#include "data/modes/dynamic_value.h"
#include "engine/ui/widget_sound.h"

COMPONENT(BaseEnemy)

namespace {
constexpr float kEliteSize = 1.3f;
constexpr float kEliteMoreHp = 10, kEliteMoreAttack = .3f;  // 1 is 100 %
constexpr float kHardModeShare = .5f;                       // of the map's factor for HP
constexpr float kTextHeight = .5f;                          // over the middle of the body
constexpr float kBodyWidth = .5f, kBodyHeight = .8f;        // shares of the puppet's height
constexpr float kBarDistance = .1f;
constexpr float kStarsBelowBar = .2f;
constexpr float kLeft = 90, kDown = 180;  // degrees
constexpr float kImpactOfMany = .45f;     // size: what the wall hardly feels must not hide who stands on it
constexpr float kNearestIdleShot = 1.7f, kFarthestIdleShot = 2.2f, kIdleBulletSize = .5f;
constexpr float kIdleHpShare = .16f;  // behind the home screen they come at twice the level of the heroes there
constexpr float kOrdersInWorldUnit = 10;
constexpr float kRoadHalfWidth = 2.7f, kSideSpeed = 2;  // world units, and those in a second
constexpr float kFlyingAhead = 50;                      // world units: brings them before all who walk

float MoreHpInHardMode() {
  const DynamicValue& battle = DynamicValue::Instance();
  const CampaignMapData* map = GameData::staticData.campaign->GetMapDataByStageId(battle.lastPlayedCampaignStage);
  return map ? map->scaleHpModeHard * kHardModeShare : 1;
}

const std::string& OneOf(const std::vector<std::string>& names, Random& random) {
  return names.at(std::size_t(random.Index(int(names.size()))));
}

bool IsOneOf(const std::vector<std::string>& names, const std::string& name) {
  return std::find(names.begin(), names.end(), name) != names.end();
}

}  // namespace

std::string BaseEnemy::ModelOf(EnemyID kind) { return Format("models/battle/enemies/{0}", int(kind)); }

BaseEnemy& BaseEnemy::Spawn(EnemyID kind, Object& parent, const Arrival& arrival) {
  auto& enemy = PoolingController::Get<BaseEnemy>(ModelOf(kind), parent);
  enemy.Init(int(kind));
  enemy.type = arrival.type.value_or(enemy.type);
  enemy.level = arrival.level;
  enemy.heading = arrival.heading;
  enemy.puppet->mirrored = arrival.heading.x < 0;
  enemy.Active(arrival.place);
  return enemy;
}

// ---- its life
void BaseEnemy::Init(int unitId) {
  BaseUnit::Init(unitId);
  type = IsBossID(EnemyID(unitId)) ? EnemyType::BOSS : EnemyType::NORMAL;
  FitToLook();
}

// What is hit and where the bar hangs follow from how large its puppet is.
void BaseEnemy::FitToLook() {
  DrawBack(0);
  const float height = puppet->Size().y / kUnitsInWorldUnit;
  const float middle = puppet->object.position.y + puppet->Middle().y / kUnitsInWorldUnit;
  body->object.position = {0, middle};
  body->size = Vec2{kBodyWidth, kBodyHeight} * height;
  statusBar->object.position = {0, middle + height / 2 + kBarDistance};
}

void BaseEnemy::Renew() {
  BaseUnit::Renew();
  SetSizeByType();
  bounty = exp = 0;
}

// An elite is larger, but reaches no further.
void BaseEnemy::SetSizeByType() {
  const float size = type == EnemyType::ELITE ? kEliteSize : 1;
  object.scale = modelScale * size;
  sensor->object.scale = Vec2{1, 1} * (1 / object.scale.x);
}

void BaseEnemy::Active(Vec2 spawnPosition) {
  BaseUnit::Active(spawnPosition);
  PauseAction(false);
  SwitchState(UnitState::MOVE);
  statusBar->Reset();
  type == EnemyType::BOSS ? statusBar->StayOnceHit() : statusBar->ShowRank(type == EnemyType::ELITE);
  if (type == EnemyType::ELITE) Start(StampIn());
  ActiveColliders(true);
  GameController::Instance()->AddUnit(*this);
}

// A captain is little larger than his men, so his bar and his steps tell who he is.
Routine BaseEnemy::StampIn() {
  constexpr int kSteps = 5;
  constexpr float kBetween = .7f;  // seconds
  for (int step = 0; step < kSteps; ++step) {
    co_await Seconds(kBetween);
    if (currentState != UnitState::MOVE || IsStopUpdateBehaviour()) co_return;
    EffectController::Instance()->SpawnFx("effects/dust", object.World());
    CameraController::Instance()->AddShake(CameraShakeType::Light);
  }
}

void BaseEnemy::Die() {
  BaseUnit::Die();
  statusBar->Deactive();
  EffectController::Instance()->SpawnFx(fxDie, SeenMiddle());
  GameController::Instance()->CollectGold(bounty);
  GameController::Instance()->CollectExp(exp);
  DropGold();
  PostEvent(EventID::EnemyDie, Ref<BaseUnit>(*this));
}

void BaseEnemy::DropGold() {
  if (bounty > 0) EffectController::Instance()->SpawnGold(object.World(), bounty);
}

void BaseEnemy::Deactive() {
  GameController::Instance()->RemoveUnit(*this);
  BaseUnit::Deactive();
}

// Stunned, it may be pushed out of its reach, or come ashore within it: what it then turns to begins when it is free,
// see RemoveCrowdControl.
void BaseEnemy::SwitchState(UnitState newState) {
  const bool isStunned = ccController->IsStun() || ccController->IsParalyze();
  if (isStunned && (newState == UnitState::MOVE || newState == UnitState::ATTACK))
    currentState = newState;
  else
    BaseUnit::SwitchState(newState);
}

void BaseEnemy::ActiveColliders(bool isActive) {
  body->object.SetShown(isActive);
  sensor->object.SetShown(isActive);
}

// ---- stats
void BaseEnemy::LoadStaticModifiers() {
  BaseUnit::LoadStaticModifiers();
  if (type == EnemyType::ELITE) {
    AddModifier({StatsModifierType::MAX_HP_PERCENT, kEliteMoreHp});
    AddModifier({StatsModifierType::ATTACK_PERCENT, kEliteMoreAttack});
  }
  const DynamicValue& battle = DynamicValue::Instance();
  if (battle.curGameMode == GameMode::CAMPAIGN && battle.isPlayingCampaignHard)
    AddModifier({StatsModifierType::MAX_HP_PERCENT, MoreHpInHardMode()});
}

Stats BaseEnemy::CalculateCurrentStats() const {
  Stats current = StatsUtils::CalculateEnemyStats(EnemyID(id), level, modifiers);
  if (GameController::IsIdleFight()) current.maxHp *= kIdleHpShare;
  return current;
}

float BaseEnemy::AdjustDamageByEnemyType(float damage, const Stats& attacker) const {
  return type == EnemyType::NORMAL ? damage : damage * (1 + std::max(attacker.extraDamageToBoss, 0.f));
}

// ---- down the lane
void BaseEnemy::OnPhysicsStep() {
  if (IsStopUpdateBehaviour()) return;
  UpdateMove();
  if (currentState == UnitState::ATTACK) StepAside();
}

void BaseEnemy::UpdateMove() {
  if (currentState == UnitState::MOVE) object.position += heading * (MoveSpeed() * Time::step);
}

float BaseEnemy::MoveSpeed() const { return stats.moveSpeed * GameController::Instance()->enemySpeedTimeScale; }

void BaseEnemy::BeginMove() {
  if (IsDead() || clips->Current() == animMove) return;
  clips->Play(animMove, {.loop = true, .speed = stats.moveSpeed * clips->Length(animMove)});  // a world unit a lap
}

void BaseEnemy::KnockBack(float range, float seconds) {
  if (stats.immuneEffects > 0) return;
  const Vec2 goal = object.position - heading * range;
  if (seconds > 0)
    MoveLocal(object, goal, seconds);
  else
    object.position = goal;
}

// ---- before the castle
void BaseEnemy::OnUnitEnterSensor(BaseUnit&) {
  if (crash != CameraShakeType::None) return CrashIntoCastle();
  roomAside = FindRoom();
  row = FindRow(object.position.x + roomAside);
  statusBar->SetNarrow(type == EnemyType::NORMAL && !GameController::IsIdleFight());
  isPlayingAnimationAttack = false;
  SwitchState(UnitState::ATTACK);
}

// Those of one lane would hide each other before the wall. So each looks for the nearest place that is free, or for the
// one that is least crowded. Returns how far to the right it lies.
float BaseEnemy::FindRoom() const {
  if (type == EnemyType::BOSS || GameController::IsIdleFight()) return 0;
  const float width = body->size.x * object.scale.x;
  std::vector<float> taken;
  for (const Ref<BaseUnit>& other : GameController::Instance()->GetEnemies())
    if (other.Get() != this && other->currentState == UnitState::ATTACK && !other->IsDead() &&
        std::abs(other->object.position.y - object.position.y) < width / 2)
      taken.push_back(other->object.position.x);
  float best = 0, most = -1;
  for (const float step : {0.f, .5f, -.5f, 1.f, -1.f, 1.5f, -1.5f}) {
    const float place = object.position.x + step * width;
    if (step != 0 && std::abs(place) > kRoadHalfWidth) continue;
    float room = width;
    for (const float neighbour : taken) room = std::min(room, std::abs(neighbour - place));
    if (room > most + .01f) best = step * width, most = room;
  }
  return best;
}

// Once there is no such place left, some are drawn further back, so that all can be seen. They fight from where they
// are: reach, hits and times stay the same.
int BaseEnemy::FindRow(float place) const {
  constexpr int kRows = 3;
  if (type == EnemyType::BOSS || isFlying || GameController::IsIdleFight()) return 0;
  const float width = body->size.x * object.scale.x;
  std::array<float, kRows> room;
  room.fill(width);
  for (const Ref<BaseUnit>& other : GameController::Instance()->GetEnemies()) {
    const auto* enemy = dynamic_cast<const BaseEnemy*>(other.Get());
    if (!enemy || enemy == this || enemy->currentState != UnitState::ATTACK || enemy->IsDead()) continue;
    if (std::abs(enemy->object.position.y - object.position.y) > width) continue;
    float& ofRow = room.at(std::size_t(enemy->row));
    ofRow = std::min(ofRow, std::abs(enemy->object.position.x + enemy->roomAside - place));
  }
  return int(std::ranges::max_element(room) - room.begin());
}

void BaseEnemy::DrawInRow() {
  constexpr float kBetweenRows = .42f, kSpeed = 1.5f;  // world units, and those in a second
  const float goal = currentState == UnitState::MOVE ? 0 : float(row) * kBetweenRows, step = kSpeed * Time::frame;
  if (drawnBack != goal) DrawBack(drawnBack + std::clamp(goal - drawnBack, -step, step));
}

void BaseEnemy::DrawBack(float back) {
  const float further = back - std::exchange(drawnBack, back);
  puppet->object.position.y += further;
  statusBar->object.position.y += further;
}

void BaseEnemy::StepAside() {
  const float step = std::clamp(roomAside, -kSideSpeed * Time::step, kSideSpeed * Time::step);
  object.position.x += step;
  roomAside -= step;
}

void BaseEnemy::OnUnitExitSensor(BaseUnit&) {
  statusBar->SetNarrow(false);
  isPlayingAnimationAttack = false;
  SwitchState(UnitState::MOVE);
}

void BaseEnemy::OnFrame() {
  DrawInRow();
  AdjustSortingOrder();
  if (!IsStopUpdateBehaviour()) UpdateAttack();
}

// Who is further down the lane stands in front.
void BaseEnemy::AdjustSortingOrder() {
  if (!puppet) return;
  const float belowTop = std::abs(puppet->object.World().y - View::Top() + (isFlying ? kFlyingAhead : 0));
  puppet->order = int(belowTop * kOrdersInWorldUnit);
}

void BaseEnemy::UpdateAttack() {
  if (currentState != UnitState::ATTACK) return;
  const float rest = SecondsBetweenAttacks() / GameController::Instance()->enemyFireRateTimeScale;
  if (HasPassed(lastTimeAttack, rest)) BeginAttack();
}

void BaseEnemy::BeginAttack() {
  if (IsDead() || isPlayingAnimationAttack || listAnimAttack.empty()) return;
  isPlayingAnimationAttack = true;
  clips->Play(NextAttackClip(), {.loop = false});
}

bool BaseEnemy::IsAttack(const std::string& clip) const { return IsOneOf(listAnimAttack, clip); }

std::string BaseEnemy::NextAttackClip() { return OneOf(listAnimAttack, chance); }

void BaseEnemy::OnAnimationEventExecute(const ClipMark& mark) {
  if (mark.name != eventAttack) return;
  PlaySfxAttack();
  ReleaseNormalAttack();
}

void BaseEnemy::ReleaseNormalAttack() {
  if (bullet.empty())
    HitCastle(1);
  else
    Shoot(bullet, firePoint);
}

void BaseEnemy::HitCastle(float damageMultiply, CameraShakeType shake) {
  if (const Ref<BaseCastle> castle = BaseCastle::Instance()) castle->TakeAttack(GetNormalAttackData(damageMultiply));
  if (shake != CameraShakeType::None) CameraController::Instance()->AddShake(shake);
}

void BaseEnemy::CrashIntoCastle() {
  HitCastle(1, crash);
  Die();
}

void BaseEnemy::Shoot(const std::string& shot, PartName from, float damageMultiply) {
  const Vec2 place = from == PartName() ? GetCenterBodyPoint() : puppet->PartPlace(from) - DrawnBack();
  BaseBullet& fired = BaseBullet::Fire(
      shot, {.from = place, .angle = heading.x < 0 ? kLeft : kDown, .attack = GetNormalAttackData(damageMultiply)});
  if (type != EnemyType::BOSS) fired.scaleImpact = kImpactOfMany;
  if (!GameController::IsIdleFight()) return;
  fired.object.scale = fired.object.scale * kIdleBulletSize;
  fired.scaleImpact = kIdleBulletSize;
}

// The ground before the home screen's castle is short, and the heroes there must reach whoever stops to shoot.
void BaseEnemy::ResizeSensor() {
  BaseUnit::ResizeSensor();
  if (!bullet.empty() && GameController::IsIdleFight())
    sensor->Resize(looks.Range(kNearestIdleShot, kFarthestIdleShot));
}

void BaseEnemy::BeginDie() { clips->Play(OneOf(listAnimDie, looks), {.loop = false}); }

void BaseEnemy::OnAnimationComplete(const std::string& clip) {
  if (IsOneOf(listAnimDie, clip)) return Deactive();
  if (!IsDead()) OnAttackDone(clip);
}

void BaseEnemy::OnAttackDone(const std::string& clip) {
  if (!IsAttack(clip)) return;
  isPlayingAnimationAttack = false;
  lastTimeAttack = Time::now;
  PlayAnimationIdle();
}

// ---- what is seen and heard of it
void BaseEnemy::Stun() { ShowCrowdControl(CrowdControlType::STUN, "effects/stun"); }
void BaseEnemy::Paralyze() { ShowCrowdControl(CrowdControlType::PARALYZE, "effects/paralyze"); }

void BaseEnemy::ShowCrowdControl(CrowdControlType kind, const char* effect) {
  PlayAnimationIdle();
  const Vec2 away =
      kind == CrowdControlType::STUN ? HeadPlace() - object.World() - Vec2{0, kStarsBelowBar} : DrawnBack();
  ccController->remainingEffectInstances[kind] = EffectController::Instance()->SpawnFx(effect, object, away);
}

void BaseEnemy::ActiveStatusEffect(EffectBarType icon, bool isActive) { statusBar->ActiveEffect(icon, isActive); }
void BaseEnemy::UpdateHpUI() { statusBar->UpdateHealthBar(HpPercent()); }

Vec2 BaseEnemy::HeadPlace() const { return statusBar->object.World(); }
Vec2 BaseEnemy::TextPlace() const { return SeenMiddle() + Vec2{0, kTextHeight}; }

// Ordinary hits show no number: there are too many of them.
void BaseEnemy::ShowTextDamage(const ProcessedAttackData& hit) {
  if (GameController::IsIdleFight() || (!hit.isCrit && !hit.isIgnoreDefense && !hit.IsDamageOverTime())) return;
  EffectController::Instance()->ShowTextDamage(TextPlace(), hit);
}

void BaseEnemy::ShowEffectTakeCrit() {
  if (GameController::IsIdleFight() || type == EnemyType::BOSS) return;
  PlayWidgetSound(AudioManager::GetSfxTakeCrit());
}

void BaseEnemy::PlaySfxAttack() {
  switch (sfxAttackType) {
    case SfxAttackType::None:
      if (!attackSounds.empty()) PlaySfx(OneOf(attackSounds, looks));
      return;
    case SfxAttackType::Melee: return PlaySfx(AudioManager::GetSfxEnemyMelee());
    case SfxAttackType::Sharp: return PlaySfx(AudioManager::GetSfxEnemySharp());
    case SfxAttackType::Gun: return PlaySfx(AudioManager::GetSfxEnemyGun());
  }
}

void BaseEnemy::PlaySfxDie() { PlaySfx(sfxDie.empty() ? AudioManager::GetSfxEnemyDie() : sfxDie); }
