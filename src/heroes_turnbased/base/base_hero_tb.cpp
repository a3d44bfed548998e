#include "heroes_turnbased/base/base_hero_tb.h"

#include "core/camera_controller.h"
#include "data/units/hero_data.h"

COMPONENT(BaseHeroTB)

namespace {
constexpr char kCast[] = "cast";
constexpr float kAfterHits = .5f;  // seconds, for the player's eye
constexpr float kSky = 9;          // world units above the target
}  // namespace

void BaseHeroTB::Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) {
  BaseUnitTB::Init(slot, isInTeamA, battle);
  puppet->puppet = heroData->Avatar();
  puppet->skin = SkinOfOutfit(battleData.id, battleData.outfitId);
}

const BaseSkillData* BaseHeroTB::FindSkill(bool (*fits)(const BaseSkillData&)) const {
  for (int index = int(heroData->turnBasedSkills.size()) - 1; index >= 0; --index) {
    const BaseSkillData& skill = heroData->turnBasedSkills[std::size_t(index)].At(1);
    if (SkillUtils::GetSkillLevelTB(index, battleData.quality) > 0 && fits(skill)) return &skill;
  }
  return nullptr;
}

// ---- normal attacks
AttackDataTB BaseHeroTB::GetNormalAttackData() {
  AttackDataTB attack = BaseUnitTB::GetNormalAttackData();
  if (attackPassive) attackPassive.PutOn(attack);
  return attack;
}

void BaseHeroTB::ReleaseNormalAttack() {
  BaseUnitTB::ReleaseNormalAttack();
  if (attackPassive) TakeBuffs(attackPassive.Buffs());
}

// ---- when it gets serious
float BaseHeroTB::TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) {
  const float taken = BaseUnitTB::TakeDamage(hit, isShown);
  if (!isLowHpPassiveUsed && !IsDead() && lowHpPassive && HpPercent() < lowHpPassive->hpPercentTrigger)
    UseLowHpPassive();
  return taken;
}

void BaseHeroTB::UseLowHpPassive() {
  isLowHpPassiveUsed = true;
  const UnitsTB helped = lowHpPassive->isForTeam ? mode->GetAliveHeroes(isTeamA) : UnitsTB{*this};
  for (const Ref<BaseUnitTB>& ally : helped) ally->TakeBuffs(lowHpPassive.Buffs());
  for (const Ref<BaseUnitTB>& enemy : mode->GetAliveHeroes(!isTeamA)) {
    enemy->TakeDebuffs(lowHpPassive.Debuffs());
    enemy->TakeCCs(lowHpPassive.CrowdControl());
  }
  EffectController::Instance()->SpawnFx("effects/anger", object);
}

// ---- the ultimate
Routine BaseHeroTB::UseUltimate() {
  skillTargets = GetActiveSkillTargets();
  mode->SetFocusCharacter(*this);
  if (castPlace != CastPlace::OWN) co_await GoToCast();
  co_await PlayUntil(kCast, "skill");
  if (IsDead()) co_return;
  ReleaseSkill();
  co_await CastSkill();
  skillDamageStack = 0;
  ReloadStats();
  if (castPlace != CastPlace::OWN && !IsDead()) co_await BackToPosition();
}

Wait BaseHeroTB::GoToCast() {
  const bool isToTarget = castPlace == CastPlace::BEFORE_TARGET && !skillTargets.empty();
  return isToTarget ? RunTo(*skillTargets.front()) : RunTo(mode->map->Centre());
}

void BaseHeroTB::ReleaseSkill() {
  LoseEnergy(kFullEnergy);
  PlaySfx(sfxUltimateRelease);
  mode->OnHeroUseUltimate(*this);
}

Routine BaseHeroTB::CastSkill() {
  co_await Launch(skillTargets);
  HitAll(skillTargets, SkillAttack(ultimate, ultimate->damageMultiply));
  TakeBuffs(ultimate.Buffs());
  TakeEffectOverTime(ultimate.EffectsOverTime());
  HealWeakest(ultimate->healCount, ultimate->healMultiply);
  co_await Seconds(kAfterHits);
}

UnitsTB BaseHeroTB::GetActiveSkillTargets() const { return Pick(ultimate->targets, ultimate->count); }

UnitsTB BaseHeroTB::Pick(PickTB how, int count) const {
  const bool enemies = !isTeamA;
  switch (how) {
    case PickTB::WEAKEST:
      return FirstBy(mode->GetAliveHeroes(enemies), count, [](const auto& unit) { return unit.hp; });
    case PickTB::STRONGEST:
      return FirstBy(mode->GetAliveHeroes(enemies), count, [](const auto& unit) { return -unit.stats.attackTB; });
    case PickTB::FASTEST:
      return FirstBy(mode->GetAliveHeroes(enemies), count, [](const auto& unit) { return -unit.stats.speedTB; });
    case PickTB::ALL: return mode->GetAliveHeroes(enemies);
    case PickTB::RANDOM: break;
    case PickTB::FRONT:
    case PickTB::BACK: {
      UnitsTB line =
          how == PickTB::FRONT ? mode->GetAliveFrontlineHeroes(enemies) : mode->GetAliveBacklineHeroes(enemies);
      if (line.empty()) break;
      chance.Shuffle(line);
      if (int(line.size()) > count) line.resize(std::size_t(count));
      return line;
    }
  }
  return mode->GetRandomAliveHeroes(enemies, count);
}

// ---- what ultimates are made of
AttackDataTB BaseHeroTB::SkillAttack(const AnySkillTB& skill, float damageMultiply) {
  AttackDataTB attack{.attacker = *this, .attackType = AttackTypeTB::ACTIVE_SKILL, .damageMultiply = damageMultiply};
  skill.PutOn(attack);
  return attack;
}

Wait BaseHeroTB::Launch(const UnitsTB& targets) {
  if (bulletUltimate.empty()) return Seconds(0);
  if (!isFromSky) return Shoot(bulletUltimate, targets, flightSeconds);
  for (const Ref<BaseUnitTB>& target : targets) {
    const Vec2 place = target->GetCenterBodyPoint();
    Throw(bulletUltimate, place + Vec2{0, kSky}, place, flightSeconds);
  }
  return Seconds(flightSeconds);
}

void BaseHeroTB::HitAll(const UnitsTB& targets, const AttackDataTB& attack) {
  PlaySfx(sfxUltimateImpact);
  if (shake != ShakeKind::NONE) CameraController::Instance()->AddShake(shake);
  for (const Ref<BaseUnitTB>& target : UnitsTB(targets)) {
    target->TakeAttack(attack);
    SpawnImpact(impactSkill, *target);
  }
}

void BaseHeroTB::HealWeakest(int count, float healMultiply) {
  const float value = stats.attackTB * healMultiply * (1 + stats.healEffectTB);
  const auto health = [](const BaseUnitTB& ally) { return ally.HpPercent(); };
  for (const Ref<BaseUnitTB>& ally : FirstBy(mode->GetAliveHeroes(isTeamA), count, health)) ally->GetHeal(value);
}
