// What a unit does in its turn, and the moves that this is made of.
#include "battle/projectile.h"
#include "battle_turnbased/combat/base_unit_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/debug_custom.h"
#include "core/facing.h"
#include "core/pooling_controller.h"

namespace {
constexpr float kBeforeAction = .3f, kAfterAttack = 1;  // seconds, for the player's eye
constexpr float kBulletSeconds = .15f;
constexpr char kAttack[] = "attack";
}  // namespace

Routine BaseUnitTB::TakeTurn() {
  if (IsDead()) co_return DebugCustom::LogFormat("{0} DEAD", object.name);
  if (ccController.IsDisableAction()) co_return DebugCustom::LogFormat("{0} DISABLE ACTION", object.name);
  co_await Seconds(kBeforeAction);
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
  if (std::exchange(stackIncreaseSkillDamage, 0) > 0) ReloadStats();
}

void BaseUnitTB::ReleaseSkill() {
  LoseEnergy(kFullEnergy);
  ReloadStats();
  PlaySfx(sfxUltimateRelease);
  mode->OnHeroUseUltimate(*this);
}

// ---- the normal attack
Routine BaseUnitTB::NormalAttack() {
  normalAttackTargets = GetNormalAttackTargets();
  if (normalAttackTargets.empty()) co_return;
  if (isMelee) {
    const BaseUnitTB& target = *normalAttackTargets.front();
    DebugCustom::LogFormat("{0} begin normal attack, target={1}, hp={2}", object.name, target.object.name, target.hp);
    sortingOrder = target.sortingOrder + 1;
    co_await RunTo(target);
  }
  if (!IsDead()) co_await PlayUntil(kAttack, kAttack);
  if (IsDead()) co_return;
  ReleaseNormalAttack();
  co_await Seconds(kAfterAttack);
  if (!isMelee || IsDead()) co_return;
  co_await BackToPosition();
  InitSortingOrder();
}

UnitsTB BaseUnitTB::GetNormalAttackTargets() {
  UnitsTB enemies = mode->GetAliveFrontlineHeroes(!isTeamA);
  if (enemies.empty()) enemies = mode->GetAliveBacklineHeroes(!isTeamA);
  return FirstBy(enemies, 1, [](const BaseUnitTB& enemy) { return enemy.HpPercent(); });
}

void BaseUnitTB::ReleaseNormalAttack() {
  PlaySfx(sfxAttack);
  if (!fxShot.empty()) EffectController::Instance()->SpawnFx(fxShot, Muzzle());
  AdjustEnergyByNormalAttack();
  if (!isMelee && !bullet.empty()) return ReleaseBullet();
  for (const Ref<BaseUnitTB>& target : UnitsTB(normalAttackTargets)) ApplyNormalAttack(*target);
}

void BaseUnitTB::ReleaseBullet() {
  for (const Ref<BaseUnitTB>& target : normalAttackTargets) FireAt(*target, Muzzle(), kBulletSeconds);
}

void BaseUnitTB::FireAt(BaseUnitTB& target, Vec2 from, float seconds) {
  Throw(bullet, from, target.GetCenterBodyPoint(), seconds);
  Later(seconds, [this, target = Ref(target)] { ApplyNormalAttack(*target); });
}

void BaseUnitTB::ApplyNormalAttack(BaseUnitTB& target) {
  target.TakeAttack(GetNormalAttackData(target));
  SpawnImpact(impactNormal, target);
}

AttackDataTB BaseUnitTB::GetNormalAttackData(const BaseUnitTB&) { return {.attacker = *this}; }

// ---- moves
Wait BaseUnitTB::RunTo(Vec2 place, float seconds) { return mode->MoveTo(object, place, seconds); }
Wait BaseUnitTB::RunTo(const BaseUnitTB& enemy) { return RunTo(mode->map->PlaceBefore(enemy)); }
Wait BaseUnitTB::BackToPosition() { return RunTo(mode->map->PlaceOf(isTeamA, slotIndex)); }

Wait BaseUnitTB::PlayUntil(const std::string& clip, std::string_view mark, float speed) {
  clips->Play(clip, {.loop = false, .speed = speed});
  return Seconds(clips->MarkTime(clip, mark) / speed);
}

// Units last as long as their mode.
void BaseUnitTB::Later(float seconds, Action step) { mode->After(seconds, std::move(step)); }

Vec2 BaseUnitTB::Muzzle() const { return puppet->PartTip("weapon"); }

void BaseUnitTB::Throw(const std::string& model, Vec2 from, Vec2 to, float seconds, float height) {
  Object& flying = PoolingController::Get(model, mode->object);
  if (Projectile* lane = flying.Find<Projectile>()) lane->Enable(false);  // on the lane it finds its way by itself
  flying.SetWorld(from);
  FaceYAxisTo(flying, to);
  flying.Show();
  const auto fly = [&flying, from, way = to - from, height](float part) {
    flying.SetWorld(from + way * part + Vec2{0, height * 4 * part * (1 - part)});
  };
  mode->Animate(flying, seconds, fly, {.ease = Ease::LINEAR, .done = [&flying] { flying.Hide(); }});
}

void BaseUnitTB::SpawnImpact(const std::string& effect, const BaseUnitTB& unit) const {
  if (!effect.empty()) EffectController::Instance()->SpawnFx(effect, unit.GetCenterBodyPoint());
}
