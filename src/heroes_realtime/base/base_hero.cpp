#include "heroes_realtime/base/base_hero.h"

#include "battle_realtime/combat/crowd_control.h"
#include "core/dynamic_value.h"
#include "data/units/static_unit_data.h"

COMPONENT(BaseHero)

namespace {
constexpr char kAttackClip[] = "attack";
constexpr Vec2 kStunAt{0, 1.2f};  // over his head

BattleHeroData FindInTeam(HeroID id) {
  for (const auto& [slot, hero] : DynamicValue::Instance().playerTeamData.heroes)
    if (hero.id == id) return hero;
  BattleHeroData stranger;
  stranger.id = id;
  return stranger;
}
}  // namespace

void BaseHero::Init(int unitId) {
  battleData = FindInTeam(HeroID(unitId));
  quality = battleData.quality;
  BasePlayer::Init(unitId);
  puppet->puppet = GameData::staticData.units->GetHeroData(battleData.id)->Avatar();
  puppet->skin = battleData.outfitId > 0 ? std::to_string(battleData.outfitId) : "";
}

void BaseHero::Active(Vec2 place) {
  BasePlayer::Active(place);
  PlayAnimationIdle();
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
  if (isPlayingSkill || IsStopUpdateBehaviour()) return;
  if (!IsTargetInReach()) target = FindNearestTarget();
  if (!target) return puppet->aim.reset();
  FaceTo(target->GetCenterBodyPoint());
  if (HasPassed(lastTimeAttack, stats.AttackRate())) Attack();
}

void BaseHero::Attack() {
  lastTimeAttack = Time::now;
  const float speed = std::max(CalculateTimeScaleAttack(kAttackClip), 1.f);  // slow shooters don't move slowly
  clips->Play(kAttackClip, {.loop = false, .speed = speed});
}

void BaseHero::ReleaseNormalAttack() {
  if (target) BasePlayer::ReleaseNormalAttack();
}

void BaseHero::OnAnimationComplete(const std::string& clip) {
  if (clip == kAttackClip || clip == animSkill) PlayAnimationIdle();
}

void BaseHero::FaceTo(Vec2 point) {
  const Vec2 way = point - GetCenterBodyPoint();
  puppet->mirrored = way.x < 0;
  if (isAiming) puppet->aim = std::atan2(std::abs(way.x), way.y) / -kRadians;
}

void BaseHero::Stun() {
  target = {};
  ccController->remainingEffectInstances[CrowdControlType::STUN] =
      EffectController::Instance()->SpawnFx("effects/stun", object, kStunAt);
}

// ---- the active skill
void BaseHero::UseActiveSkill(Vec2 point) {
  if (isPlayingSkill) return;
  isPlayingSkill = true;
  skillDestination = point;
  clips->Play(animSkill, {.loop = false, .speed = clips->Length(animSkill) / castSeconds});
  After(releaseSeconds, [this] {
    ReleaseSkill();
    CastSkill();
  });
  After(castSeconds, [this] { isPlayingSkill = false; });
}
