#include "heroes_turnbased/base/base_hero_tb.h"

#include "core/camera_controller.h"
#include "data/growth/signature_item_data.h"
#include "data/units/hero_data.h"
#include "engine/effects/line.h"

namespace {
constexpr char kCast[] = "cast", kRelease[] = "skill";
}  // namespace

void BaseHeroTB::Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) {
  BaseUnitTB::Init(slot, isInTeamA, battle);
  puppet->puppet = heroData->Avatar();
  puppet->skin = SkinOfOutfit(battleData.id, battleData.outfitId);
}

float BaseHeroTB::TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) {
  const float taken = BaseUnitTB::TakeDamage(hit, isShown);
  if (!IsDead()) OnSurvivedHit(hit);
  return taken;
}

// ---- the ultimate
Wait BaseHeroTB::PlayCast() { return PlayUntil(kCast, kRelease, castSpeed); }

// Who hears of the release may answer at once, so targets are taken afterwards unless he has run up to them.
Routine BaseHeroTB::Cast() {
  if (!IsDead()) co_await PlayCast();
  if (!IsDead()) {
    ReleaseSkill();
    if (skillTargets.empty()) skillTargets = GetActiveSkillTargets();
    if (!skillTargets.empty() || !NeedsTargets()) co_await CastSkill();
  }
  skillTargets.clear();
}

Routine BaseHeroTB::CastAtTarget() {
  skillTargets = GetActiveSkillTargets();
  if (skillTargets.empty()) co_return;
  co_await RunTo(*skillTargets.front());
  co_await Cast();
}

Routine BaseHeroTB::CastFromCentre() {
  co_await RunTo(mode->map->Centre());
  co_await Cast();
}

Routine BaseHeroTB::Barrage() {
  constexpr float kBetween = .2f;
  float left = (clips->Length(kCast) - clips->MarkTime(kCast, kRelease)) / castSpeed;
  for (; left > .001f && !IsDead(); left -= kBetween) {
    if (!bulletUltimate.empty()) Shoot(skillTargets, kBetween / 2);
    for (const Ref<BaseUnitTB>& target : Alive(skillTargets)) {
      target->PlayAnimationTakeHit();
      target->FlashColor({1, 0, 0});
      SpawnImpact(impactSkill, *target);
    }
    co_await Seconds(std::min(kBetween, left));
  }
}

Routine BaseHeroTB::CompleteSkill(float seconds) {
  co_await Seconds(seconds);
  if (IsDead()) co_return;
  PlayAnimationIdle();
  co_await BackToPosition();
}

// ---- whom he means, and what he knows
UnitsTB BaseHeroTB::FrontElseRandom(int count) const {
  const UnitsTB front = mode->GetAliveFrontlineHeroes(!isTeamA);
  return front.empty() ? RandomEnemies(count) : front;
}

UnitsTB BaseHeroTB::BackElseRandom(int count) const {
  const UnitsTB back = mode->GetAliveBacklineHeroes(!isTeamA);
  return RandomOf(back.empty() ? Enemies() : back, count);
}

bool BaseHeroTB::FellTo(float hpPercent, bool& hasHappened) const {
  return !IsDead() && HpPercent() <= hpPercent && !std::exchange(hasHappened, true);
}

// ---- what he gives
StatsAdjustmentDataTB BaseHeroTB::Change(StatsModifierType stat, float value, int turns, Odds odds) {
  return {*this, {stat, value}, turns, odds.chance, odds.maxStacks};
}

CrowdControlDataTB BaseHeroTB::Control(CrowdControlType type, int turns, float chance) {
  return {*this, type, turns, chance};
}

DamageOverTimeDataTB BaseHeroTB::Dot(AttackTypeTB source, DamageOverTimeType type, int turns, float damageMultiply,
                                     Odds odds) {
  return {*this, source, type, turns, damageMultiply, odds.chance, odds.maxStacks};
}

EffectOverTimeDataTB BaseHeroTB::Lasting(EffectOverTimeType type, int turns, float value, Odds odds) {
  return {*this, type, turns, value, odds.chance, odds.maxStacks};
}

// ---- hits
float BaseHeroTB::UltimateBonus() const { return Perk(0) ? 1 + SignatureItemData::kUltimateBonus : 1; }

AttackDataTB BaseHeroTB::Ultimate(AttackDataTB attack) {
  attack.attacker = *this;
  attack.attackType = AttackTypeTB::ACTIVE_SKILL;
  attack.damageMultiply *= UltimateBonus();
  return attack;
}

float BaseHeroTB::Strike(BaseUnitTB& target, const AttackDataTB& attack) {
  const float damage = target.TakeAttack(attack);
  SpawnImpact(impactSkill, target);
  return damage;
}

void BaseHeroTB::StrikeAll(const UnitsTB& targets, const AttackDataTB& attack) {
  for (const Ref<BaseUnitTB>& target : UnitsTB(targets)) Strike(*target, attack);
}

ProcessedAttackDataTB BaseHeroTB::HpPercentHit(BaseUnitTB& victim, AttackTypeTB source, float damage) {
  return {{source, DamageTypeTB::HP_PERCENT, damage}, *this, victim};
}

// ---- looks
Wait BaseHeroTB::Shoot(const UnitsTB& targets, float seconds) {
  for (const Ref<BaseUnitTB>& target : targets) Throw(bulletUltimate, Muzzle(), target->GetCenterBodyPoint(), seconds);
  return Seconds(seconds);
}

Wait BaseHeroTB::Drop(const UnitsTB& targets, float seconds, float sideways) {
  constexpr float kSky = 15;
  for (const Ref<BaseUnitTB>& target : targets)
    Throw(bulletUltimate, target->Feet() + Vec2{sideways, kSky}, target->Feet(), seconds);
  return Seconds(seconds);
}

BaseEffect& BaseHeroTB::Fx(const std::string& model, Vec2 place) const {
  return EffectController::Instance()->SpawnFx(model, place);
}

BaseEffect& BaseHeroTB::Fx(const std::string& model, BaseUnitTB& unit, Vec2 away) const {
  return EffectController::Instance()->SpawnFx(model, unit.object, away);
}

BaseEffect& BaseHeroTB::Ray(const std::string& model, Vec2 from, Vec2 to) const {
  BaseEffect& ray = Fx(model, from);
  ray.object.Get<Line>().Join(from, to);
  return ray;
}

void BaseHeroTB::ShakeCamera(ShakeKind kind) const {
  if (kind != ShakeKind::NONE) CameraController::Instance()->AddShake(kind);
}

void BaseHeroTB::PlayImpact(ShakeKind shake) {
  PlaySfx(sfxUltimateImpact);
  ShakeCamera(shake);
}
