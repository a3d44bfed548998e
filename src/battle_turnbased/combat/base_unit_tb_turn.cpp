// What a unit does in its turn.
#include "battle_turnbased/combat/base_unit_tb.h"
#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/debug_custom.h"

namespace {
constexpr float kBeforeAction = .3f, kAfterAttack = 1;  // seconds, for the player's eye
constexpr float kBulletSeconds = .15f;
constexpr char kAttack[] = "attack";
}  // namespace

Routine BaseUnitTB::TakeTurn() {
  if (IsDead()) co_return DebugCustom::LogFormat("{0} DEAD", object.name);
  if (ccController.IsDisableAction()) co_return DebugCustom::LogFormat("{0} DISABLE ACTION", object.name);
  figure->PlayAnimationReady();
  co_await Seconds(kBeforeAction);
  // Others may kill it during the wait, so death is asked again after waits, here and in
  // NormalAttack.
  if (IsDead()) co_return;
  const bool isFull = energy >= kFullEnergy;
  if (isFull && IsEnableSkill())
    co_await UseUltimate();
  else if (isFull || IsEnableBasicAttack())
    co_await NormalAttack();
}

// What it has gathered while it waited counts for all of this ultimate.
Routine BaseUnitTB::UseUltimate() {
  co_await BeginSkill();
  // Only after the routine has ended, since hits in the middle of the ultimate read the bonus from
  // the stats.
  if (std::exchange(stackIncreaseSkillDamage, 0) > 0) ReloadStats();
}

void BaseUnitTB::ReleaseSkill() {
  // Paid before the others hear of it, so energy that a listener gives in OnHeroUseUltimate is
  // kept.
  LoseEnergy(kFullEnergy);
  ReloadStats();
  figure->PlaySfx(figure->sfxUltimateRelease);
  mode->OnHeroUseUltimate(*this);
}

// ---- the normal attack
Routine BaseUnitTB::NormalAttack() {
  // Chosen once and kept for ReleaseNormalAttack. A target that dies in the meantime is not
  // replaced; TakeAttack simply returns 0 for it.
  normalAttackTargets = GetNormalAttackTargets();
  if (normalAttackTargets.empty()) co_return;
  if (isMelee) {
    const BaseUnitTB& target = *normalAttackTargets.front();
    DebugCustom::LogFormat("{0} begin normal attack, target={1}, hp={2}", object.name, target.object.name, target.hp);
    figure->DrawInFrontOf(target);
    co_await figure->RunTo(target);
  }
  if (!IsDead()) co_await figure->PlayUntil(kAttack, kAttack);
  if (IsDead()) co_return;
  ReleaseNormalAttack();
  co_await Seconds(kAfterAttack);
  // Who shoots never left his place, and a melee unit that died on the way is not walked back.
  if (!isMelee || IsDead()) co_return;
  co_await figure->BackToPosition();
  figure->DrawByPosition();
}

UnitsTB BaseUnitTB::GetNormalAttackTargets() {
  UnitsTB enemies = mode->GetAliveFrontlineHeroes(!isTeamA);
  if (enemies.empty()) enemies = mode->GetAliveBacklineHeroes(!isTeamA);
  // Goes by the share of HP, not their number: 300 of 1000 is picked before 200 of 400.
  return FirstBy(enemies, 1, [](const BaseUnitTB& enemy) { return enemy.HpPercent(); });
}

void BaseUnitTB::ReleaseNormalAttack() {
  figure->ShowAttack();
  // Before the blow, so the gain doesn't depend on what the hit does.
  AdjustEnergyByNormalAttack();
  if (!isMelee && !figure->bullet.empty()) return ReleaseBullet();
  // Loops over a copy, so the loop holds even if something set off by a blow changes the member. A
  // ranged unit without a bullet strikes from here as well, at once.
  for (const Ref<BaseUnitTB>& target : UnitsTB(normalAttackTargets)) ApplyNormalAttack(*target);
}

void BaseUnitTB::ReleaseBullet() {
  for (const Ref<BaseUnitTB>& target : normalAttackTargets) FireAt(*target, figure->Muzzle(), kBulletSeconds);
}

void BaseUnitTB::FireAt(BaseUnitTB& target, Vec2 from, float seconds) {
  figure->Throw(figure->bullet, from, target.GetCenterBodyPoint(), seconds);
  // The attack is put together when the bullet lands, with the shooter's stats of that moment, and
  // it lands even if he has died since.
  Later(seconds, [this, target = Ref(target)] { ApplyNormalAttack(*target); });
}

void BaseUnitTB::ApplyNormalAttack(BaseUnitTB& target) {
  target.TakeAttack(GetNormalAttackData(target));
  target.figure->SpawnImpact(figure->impactNormal);
}

AttackDataTB BaseUnitTB::GetNormalAttackData(const BaseUnitTB&) { return {.attacker = *this}; }

// Units last as long as their mode.
void BaseUnitTB::Later(float seconds, Action step) { mode->After(seconds, std::move(step)); }
