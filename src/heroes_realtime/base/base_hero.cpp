/*
 * Runs a hero's fight frame by frame and the timing of his active skill. Each frame he keeps or
 * finds a target, turns to it and starts a swing once his attack interval is over; marks in the
 * clip then go to BasePlayer while he has a target. With a cast clip, UseActiveSkill sets
 * isPlayingSkill, which holds back new attacks until CompleteSkill clears it. Init must come
 * first, as skills, stats and faction are looked up by the id it sets.
 */
#include "heroes_realtime/base/base_hero.h"

#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/facing.h"
#include "data/modes/dynamic_value.h"
#include "data/units/static_unit_data.h"

COMPONENT(BaseHero)

namespace {
constexpr char kAttackClip[] = "attack";
constexpr Vec2 kStunAt{0, 2};  // over his head
constexpr float kRestAfterVolleys = .5f;
constexpr float kElevations[] = {90, 75, 60, 45, 30};  // degrees, of weapons
constexpr float kHair = .001f;  // seconds: an attack that is due exactly now does not wait another frame
}  // namespace

void BaseHero::Init(int unitId) {
  // The id set here picks the hero out of the team; if he is not in it, battleData gets nothing
  // but this id and slotIndex stays as it was.
  battleData.id = HeroID(unitId);
  for (const auto& [slot, hero] : DynamicValue::Instance().playerTeamData.heroes)
    if (hero.id == battleData.id) slotIndex = slot, battleData = hero;
  quality = battleData.quality;
  BasePlayer::Init(unitId);
  puppet->puppet = GameData::staticData.units->GetHeroData(battleData.id)->Avatar();
  puppet->skin = SkinOfOutfit(battleData.id, battleData.outfitId);
}

void BaseHero::Active(Vec2 place) {
  BasePlayer::Active(place);
  PlayAnimationIdle();
}

FactionType BaseHero::Faction() const { return GameData::staticData.units->GetHeroData(battleData.id)->factionType; }

Vec2 BaseHero::SkillHeading() const { return Vec2{0, 1}.Turned(AngleFromUp(skillDestination - object.World())); }

float BaseHero::WallY() const {
  const Ref<BaseUnit>& turret = GameController::Instance()->mode->turret;
  return (turret ? turret->object : object).World().y;
}

const std::vector<SkillLevels>& BaseHero::Skills() const {
  return GameData::staticData.units->GetHeroData(battleData.id)->skills;
}

void BaseHero::LoadStaticModifiers() {
  BasePlayer::LoadStaticModifiers();
  modifiers += battleData.GetModifiers(false);
}

Stats BaseHero::CalculateCurrentStats() const {
  return StatsUtils::CalculateHeroStats(battleData.id, quality, level, modifiers);
}

// ---- normal attacks
void BaseHero::OnFrame() {
  if (isPlayingSkill || IsDead()) return;  // not in a battle yet. A stun only lets him aim anew
  if (!IsTargetInReach()) target = FindNearestTarget();
  if (!target) return puppet->aim.reset();
  FaceTo(target->GetCenterBodyPoint());
  if (HasPassed(lastTimeAttack, stats.AttackRate() - kHair)) Attack();
}

void BaseHero::Attack() {
  lastTimeAttack = Time::now;
  clips->Play(kAttackClip, {.loop = false, .speed = CalculateTimeScaleAttack(kAttackClip)});
}

bool BaseHero::RollVolleys(float rate, float countsAfter) {
  // A failed roll leaves the time alone, so the next attack may roll again at once. With
  // countsAfter 2, a success blocks further ones for 2.5 seconds.
  if (!Time::Reached(Time::real, lastTimeVolleys + kRestAfterVolleys) || !chance.Roll(rate)) return false;
  lastTimeVolleys = Time::real + countsAfter;
  return true;
}

void BaseHero::OnAnimationEventExecute(const ClipMark& mark) {
  if (target) BasePlayer::OnAnimationEventExecute(mark);  // it may have fallen while he swung
}

void BaseHero::OnAnimationComplete(const std::string& clip) {
  // The clip has ended before the cast, so it starts over until CompleteSkill clears
  // isPlayingSkill.
  if (clip == animSkill && isPlayingSkill) return clips->Play(animSkill, {.loop = false});  // a long cast
  if (clip == kAttackClip || clip == animSkill) PlayAnimationIdle();
}

void BaseHero::FaceTo(Vec2 point, const Poses& poses) {
  const Vec2 way = point - GetCenterBodyPoint();
  puppet->mirrored = way.x < 0;
  if (!isAiming) return;
  // Finds the first bound not below the angle. With the bounds 10, 25, 60, 75, an angle of 40
  // gives index 2, so 60 degrees and an aim of -30; 80 lies past them all and takes the fifth
  // elevation, 30.
  const auto pose = std::ranges::lower_bound(poses, std::abs(AngleFromUp(way))) - poses.begin();
  puppet->aim = kElevations[pose] - 90;  // as it is held in the right hand
}

void BaseHero::Vanish() {
  EffectController::Instance()->SpawnFx("effects/puff", GetCenterBodyPoint());
  puppet->object.Hide();
}
void BaseHero::Reappear() {
  puppet->object.Show();
  EffectController::Instance()->SpawnFx("effects/puff", GetCenterBodyPoint());
}

void BaseHero::GiveBuffs(BaseUnit& ally, const AnyKitSkill& skill, std::optional<float> shownSeconds) {
  const auto& buffs = skill.Effects().buffs;
  ally.buffController->TakeBuffs(buffs);
  const Ref<BaseEffect> glow = EffectController::Instance()->SpawnFx("effects/blessing", ally.object);
  // buffs.front() is evaluated even when shownSeconds is given, so the skill needs at least one
  // buff.
  After(shownSeconds.value_or(buffs.front().duration), [glow] { glow->End(); });
}

void BaseHero::Stun() {
  target = {};
  ccController->remainingEffectInstances[CrowdControlType::STUN] =
      EffectController::Instance()->SpawnFx("effects/stun", object, kStunAt);
}

// ---- the active skill
void BaseHero::UseActiveSkill(Vec2 point) {
  if (!isPlayingSkill || isSkillLed) skillDestination = point;
  if (isPlayingSkill) return;
  if (animSkill.empty()) return Cast();
  isPlayingSkill = true;
  // A clip longer than the cast is sped up to fit, 1.5 seconds into 1 at speed 1.5; a shorter one
  // is not slowed down.
  const float speed = castSeconds > 0 ? std::max(clips->Length(animSkill) / castSeconds, 1.f) : 1;
  clips->Play(animSkill, {.loop = false, .speed = speed});
  if (isFacingSkill || ActiveSkill()->aim == SkillAim::DIRECTION) FaceTo(point, {10, 25, 50, 65});
  BeginCast();
  if (releaseSeconds > 0)
    After(releaseSeconds, [this] { Cast(); });
  else
    Cast();
  // With castSeconds at 0 no timer ends the cast, and the kit has to call CompleteSkill itself, or
  // he would not shoot again.
  if (castSeconds > 0) After(castSeconds, [this] { CompleteSkill(); });
}

void BaseHero::CompleteSkill() {
  isPlayingSkill = false;
  PlayAnimationIdle();
}

void BaseHero::Cast() {
  if (isSkillTold) ReleaseSkill();
  CastSkill();
}
