/*
 * Gives turn-based kits what they share: the course of an ultimate, the choice of targets, the
 * making of effects and hits, and the looks. Each way to cast leads into Cast, which plays the
 * clip up to its release, settles skillTargets, runs the kit's CastSkill and empties the list
 * again. That list links the steps: a run-up fills it beforehand, Barrage reads it, and it holds
 * only until Cast ends. Units can fall while a routine waits, so IsDead is asked again afterwards.
 */
#include "heroes_turnbased/base/base_hero_tb.h"

#include "core/camera_controller.h"
#include "core/localize_manager.h"
#include "data/game_data.h"
#include "data/units/hero_data.h"
#include "data/units/signature_item_data.h"
#include "engine/effects/line.h"

namespace {
// The clip and the mark in it at which the skill is released. PlayCast and SecondsToRelease must
// use the same pair, or the reckoned time would not fit the clip.
constexpr char kCast[] = "cast", kRelease[] = "skill";
}  // namespace

void BaseHeroTB::Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) {
  // Must come first: the lines below read battleData, isTeamA, heroData and figure, none of which
  // is set here.
  BaseUnitTB::Init(slot, isInTeamA, battle);
  object.name = Format("{0} {1}", NameOf(battleData.id), isTeamA ? "A" : "B");  // in the log
  figure->puppet->puppet = heroData->Avatar();
  figure->puppet->skin = SkinOfOutfit(battleData.id, battleData.outfitId);
}

float BaseHeroTB::TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) {
  const float taken = BaseUnitTB::TakeDamage(hit, isShown);
  // Asked after the base class has dealt with the hit, so the blow that fells him sets off no
  // reaction of his kit.
  if (!IsDead()) OnSurvivedHit(hit);
  return taken;
}

// ---- the ultimate
Wait BaseHeroTB::PlayCast() { return figure->PlayUntil(kCast, kRelease, castSpeed); }
// A faster cast shortens the time: a mark at .5 seconds is reached after .25 at a castSpeed of 2.
// The speed must not be 0.
float BaseHeroTB::SecondsToRelease() const { return figure->clips->MarkTime(kCast, kRelease) / castSpeed; }

// Who hears of the release may answer at once, so targets are taken afterwards unless he has run up to them.
Routine BaseHeroTB::Cast() {
  if (!IsDead()) {
    Fx("effects/duel/ultimate", *this);
    co_await PlayCast();
  }
  // He may have fallen during the clip, and then nothing is released.
  if (!IsDead()) {
    ReleaseSkill();
    if (skillTargets.empty()) skillTargets = GetActiveSkillTargets();
    if (!skillTargets.empty() || !NeedsTargets()) co_await CastSkill();
  }
  // Reached on every path, also when he is dead. A list left over would be taken by the next Cast
  // for targets that he has run up to.
  skillTargets.clear();
}

Routine BaseHeroTB::CastAtTarget() {
  // Chosen before the run, and Cast keeps a list that isn't empty, so he strikes those he ran to.
  skillTargets = GetActiveSkillTargets();
  if (skillTargets.empty()) co_return;
  co_await figure->RunTo(*skillTargets.front());
  co_await Cast();
}

Routine BaseHeroTB::CastFromCentre() {
  co_await figure->RunTo(mode->map->Centre());
  co_await Cast();
  if (!IsDead()) figure->StandInPosition();  // also when he has found no target
}

Routine BaseHeroTB::Barrage() {
  constexpr float kBetween = .2f;
  // What is left of the clip after the release. With a clip of 1 second released at .5, left goes
  // .5, .3, .1: three volleys, the last followed by a wait of only .1. The .001 keeps a rounding
  // remainder from adding another volley.
  for (float left = figure->clips->Length(kCast) / castSpeed - SecondsToRelease(); left > .001f && !IsDead();
       left -= kBetween) {
    // Not awaited: the shots fly for half the pause and so arrive before the next volley.
    Shoot(skillTargets, kBetween / 2);
    Reel(skillTargets, figure->impactSkill);
    co_await Seconds(std::min(kBetween, left));
  }
}

Routine BaseHeroTB::Linger(float seconds) {
  constexpr float kSettling = .6f;  // so long something still moves
  co_await Seconds(std::min(seconds, kSettling));
  if (seconds <= kSettling) co_return;
  // Death only spares him the cheering; the wait goes on, so the routine lasts equally long. For 1
  // second that is .6 of quiet and .4 of cheer, while .5 ends above without any.
  if (!IsDead()) figure->PlayAnimationCheer();
  co_await Seconds(seconds - kSettling);
}

Routine BaseHeroTB::CompleteSkill(float seconds) {
  co_await Linger(seconds);
  // Who has fallen stays where he is and isn't sent back.
  if (IsDead()) co_return;
  figure->PlayAnimationIdle();
  co_await figure->BackToPosition();
}

// Not a coroutine itself, so sound and shake come at the call, and the caller awaits the routine
// that is returned.
Routine BaseHeroTB::Withdraw(CameraShakeType shake) {
  PlayRelease();
  ShakeCamera(shake);
  return CompleteSkill(1);
}

// ---- whom he means, and what he knows
UnitsTB BaseHeroTB::FrontElseRandom(int count) const {
  const UnitsTB front = mode->GetAliveFrontlineHeroes(!isTeamA);
  // The count only matters for the fallback: three in front are all returned even for a count of
  // 2. BackElseRandom, in contrast, limits both cases.
  return front.empty() ? RandomEnemies(count) : front;
}

UnitsTB BaseHeroTB::BackElseRandom(int count) const { return RandomOf(BackElseAll(), count); }

UnitsTB BaseHeroTB::FrontElseAll() const {
  const UnitsTB front = mode->GetAliveFrontlineHeroes(!isTeamA);
  return front.empty() ? Enemies() : front;
}

UnitsTB BaseHeroTB::BackElseAll() const {
  const UnitsTB back = mode->GetAliveBacklineHeroes(!isTeamA);
  return back.empty() ? Enemies() : back;
}

// Made-up teams carry an item's level for everybody.
bool BaseHeroTB::Perk(int index) const {
  return battleData.IsUnlockedSignaturePerk(index) && GameData::staticData.signatureItems->Find(battleData.id);
}

// A unit without heroData counts as not male.
bool BaseHeroTB::IsMale(const BaseUnitTB& unit) { return unit.heroData && unit.heroData->gender == Gender::MALE; }

int BaseHeroTB::FrozenEnemies() const {
  return int(Where(Enemies(), [](const BaseUnitTB& enemy) { return enemy.ccController.IsFreeze(); }).size());
}

bool BaseHeroTB::FellTo(float hpPercent, bool& hasHappened) const {
  // The exchange stands last, so the flag is set only when the other tests hold. With the limit at
  // half his HP, three fifths give false and leave the flag alone, two fifths give true, and a
  // third after that gives false. The caller must keep the flag between calls.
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

void BaseHeroTB::BuffAllies(const std::vector<StatsAdjustmentDataTB>& buffs) {
  for (const Ref<BaseUnitTB>& ally : Allies()) ally->TakeBuffs(buffs);
}

void BaseHeroTB::ControlEnemies(const CrowdControlDataTB& control) {
  for (const Ref<BaseUnitTB>& enemy : Enemies()) enemy->TakeCCs({control});
}

void BaseHeroTB::HealAll(const UnitsTB& units, float value) {
  for (const Ref<BaseUnitTB>& unit : units) unit->GetHeal(value);
}

// ---- hits
float BaseHeroTB::UltimateBonus() const { return Perk(0) ? 1 + SignatureItemData::kUltimateBonus : 1; }

// Works on a copy and multiplies what is there, so an attack passed through twice would get the
// bonus twice.
AttackDataTB BaseHeroTB::Ultimate(AttackDataTB attack) {
  attack.attacker = *this;
  attack.attackType = AttackTypeTB::ACTIVE_SKILL;
  attack.damageMultiply *= UltimateBonus();
  return attack;
}

float BaseHeroTB::Strike(BaseUnitTB& target, const AttackDataTB& attack) {
  const float damage = target.TakeAttack(attack);
  target.figure->SpawnImpact(figure->impactSkill);
  return damage;
}

void BaseHeroTB::StrikeAll(const UnitsTB& targets, const AttackDataTB& attack) {
  // Loops over a copy, because a blow can set off reactions that change the list passed in, such
  // as skillTargets. AttackAll does the same.
  for (const Ref<BaseUnitTB>& target : UnitsTB(targets)) Strike(*target, attack);
}

void BaseHeroTB::AttackAll(const UnitsTB& targets, const AttackDataTB& attack) {
  for (const Ref<BaseUnitTB>& target : UnitsTB(targets)) target->TakeAttack(attack);
}

ProcessedAttackDataTB BaseHeroTB::HpPercentHit(BaseUnitTB& victim, AttackTypeTB source, float damage) {
  // Doesn't go through Ultimate, so the damage is taken as given, without the bonus of the first
  // perk.
  return {{source, DamageTypeTB::HP_PERCENT, damage}, *this, victim};
}

// ---- looks
void BaseHeroTB::Launch(Vec2 from, Vec2 to, float seconds, float height) {
  figure->Throw(figure->bulletUltimate, from, to, seconds, height);
}

Wait BaseHeroTB::Shoot(const UnitsTB& targets, float seconds, float height) {
  for (const Ref<BaseUnitTB>& target : targets) Launch(figure->Muzzle(), target->GetCenterBodyPoint(), seconds, height);
  // All shots take equally long whatever their distance, so one wait serves for all. It's as long
  // when there are no targets.
  return Seconds(seconds);
}

Wait BaseHeroTB::Drop(const UnitsTB& targets, float seconds, Fall fall) {
  // Relative to each target's feet, so the shots fall in parallel: from 15 above and, if slanted,
  // from 10 to the left for team A or to the right for team B.
  const Vec2 sky{fall == Fall::SLANTED ? -10 * Side() : 0, 15};
  for (const Ref<BaseUnitTB>& target : targets) Launch(target->Feet() + sky, target->Feet(), seconds);
  return Seconds(seconds);
}

BaseEffect& BaseHeroTB::Fx(const std::string& model, Vec2 place) const {
  return EffectController::Instance()->SpawnFx(model, place);
}

BaseEffect& BaseHeroTB::Fx(const std::string& model, BaseUnitTB& unit, Vec2 away) const {
  return EffectController::Instance()->SpawnFx(model, unit.object, away);
}

BaseEffect& BaseHeroTB::FxFor(float seconds, const std::string& model, Vec2 place) {
  BaseEffect& effect = Fx(model, place);
  // The lambda holds its own Ref, since the local reference is gone by the time it runs.
  Later(seconds, [effect = Ref(effect)] { effect->End(); });
  return effect;
}

void BaseHeroTB::SetLook(Ref<BaseEffect>& look, bool isOn, const std::string& model, BaseUnitTB& unit) const {
  // The old look goes before a new one comes, so switching on twice doesn't leave two of them. The
  // exchange also empties the reference, which makes switching off twice do nothing.
  if (look) std::exchange(look, {})->object.Hide();
  if (isOn) look = Fx(model, unit);
}

void BaseHeroTB::Reel(const UnitsTB& targets, const std::string& effect) const {
  // Barrage calls this repeatedly with one list, so those who have fallen since must be left out.
  for (const Ref<BaseUnitTB>& target : Alive(targets)) {
    target->figure->PlayAnimationTakeHit();
    target->figure->FlashColor({1, 0, 0});
    target->figure->SpawnImpact(effect);
  }
}

void BaseHeroTB::ShowBlock() const {
  EffectController::Instance()->ShowTextStatus(TextPlace(), Localize("Block [a blow]"));
}

void BaseHeroTB::ShowLoss(const BaseUnitTB& unit, float hpLost, Color color) {
  // The fraction is cut off, not rounded: 12.9 is shown as -12.
  EffectController::Instance()->ShowText(unit.TextPlace(), Format("-{0:n0}", int(hpLost)), color);
}

BaseEffect& BaseHeroTB::Ray(const std::string& model, Vec2 from, Vec2 to) const {
  BaseEffect& ray = Fx(model, from);
  // The model must have a Line, which is stretched between the two points.
  ray.object.Get<Line>().Join(from, to);
  return ray;
}

void BaseHeroTB::ShakeCamera(CameraShakeType kind) const {
  // None is what PlayImpact passes by default, and then only its sound is left.
  if (kind != CameraShakeType::None) CameraController::Instance()->AddShake(kind);
}

void BaseHeroTB::ShakeCamera(float strength, float seconds) const {
  CameraController::Instance()->AddShake(strength, seconds);
}

void BaseHeroTB::PlayImpact(CameraShakeType shake) {
  figure->PlaySfx(figure->sfxUltimateImpact);
  ShakeCamera(shake);
}
