#include "battle_realtime/bosses/base_boss.h"

#include "battle_realtime/combat/sensor.h"
#include "battle_realtime/units/castle.h"
#include "core/camera_controller.h"
#include "core/effects/effect_controller.h"

COMPONENT(BaseBoss)

namespace {
constexpr float kBarDistance = .2f;
constexpr float kBarBelowTop = 1.2f;    // world units, below the bar of the horde and with its own height
constexpr float kForehead = .3f;        // world units
constexpr float kTextsBelowTop = 1.9f;  // world units: they rise up to the bar of the horde
constexpr float kWallBeforeTurret = 1;
constexpr float kSteamHeight = .8f;  // in the effect of its anger
constexpr int kCoins = 10;
constexpr float kCoinsReach = .9f;    // world units to each side
constexpr float kBlastsReach = .35f;  // shares of its puppet's size
}  // namespace

void BaseBoss::Active(Vec2 spawnPosition) {
  BaseEnemy::Active(spawnPosition);
  turn = 0;
  After(secondsToAppear, [this] { PlaySfx(sfxAppear); });
}

void BaseBoss::OnFrame() {
  BaseEnemy::OnFrame();
  if (puppet) HangBar();  // else it is only looked at
}

// Above its head, but below the header. Where that would be across its face, below its feet.
void BaseBoss::HangBar() {
  const float above = Height() + kBarDistance, highest = HighestBar() / object.scale.y;
  if (above > highest + kForehead) isBarBelow = true;
  if (above <= highest) isBarBelow = false;
  const float below = Height() - puppet->Size().y / kUnitsInWorldUnit - 2 * kBarDistance;
  statusBar->object.position.y = isBarBelow ? below : std::min(above, highest);
}

float BaseBoss::HighestBar() const { return View::Top() - kBarBelowTop - object.World().y; }

void BaseBoss::RunDown(float pace) {
  if (Enabled() && !IsStopUpdateBehaviour()) object.position.y -= ChargeSpeed() * pace * Time::frame;
}

float BaseBoss::Height() const {
  return puppet->object.position.y + (puppet->Middle().y + puppet->Size().y / 2) / kUnitsInWorldUnit;
}

void BaseBoss::OnAnimationEventExecute(const ClipMark& mark) {
  BaseEnemy::OnAnimationEventExecute(mark);
  if (mark.name == "anger") ShowAnger();
  if (mark.name == "slam") Slam();
  if (mark.name == "blast") Blast();
  if (mark.name != "step") return;
  PlaySfx(sfxFootstep);
  EffectController::Instance()->SpawnFx("effects/dust", object.World());
  CameraController::Instance()->AddShake(CameraShakeType::Light);
}

// What comes now will hurt.
void BaseBoss::ShowAnger() {
  EffectController::Instance()->SpawnFx("effects/anger", object, {0, Height() - kSteamHeight});
  PlaySfx(sfxAppear);
}

void BaseBoss::ReleaseNormalAttack() {
  if (bullet.empty()) return Slam(attackDamage, attackShake);
  if (guns.empty()) Fire(bullet, firePoint, attackDamage);
  for (const PartName gun : guns) Fire(bullet, gun, attackDamage);
}

std::string BaseBoss::NextAttackClip() {
  return takesTurns ? listAnimAttack.at(turn++ % listAnimAttack.size()) : BaseEnemy::NextAttackClip();
}

void BaseBoss::Fire(const std::string& shot, PartName gun, float damageMultiply) {
  Shoot(shot, gun, damageMultiply);
  if (!fxShot.empty()) EffectController::Instance()->SpawnFx(fxShot, puppet->PartPlace(gun));
}

void BaseBoss::Slam(float damageMultiply, CameraShakeType shake) {
  HitCastle(damageMultiply, shake);
  EffectController::Instance()->SpawnFx(fxSlam, AtWall());
  PlaySfx(sfxSlam);
}

Vec2 BaseBoss::AtWall() const {
  return {object.World().x, BaseCastle::Instance()->TurretPosition().y + kWallBeforeTurret};
}

void BaseBoss::Vanish(bool isGone) {
  isHide = isGone;
  ActiveColliders(!isGone);
  sensor->object.Hide();  // it is in its fight already
  statusBar->object.SetShown(!isGone);
}

void BaseBoss::Blast() {
  const Vec2 size = puppet->Size() * (kBlastsReach / kUnitsInWorldUnit);
  const Vec2 away{looks.Range(-size.x, size.x), looks.Range(-size.y, size.y)};
  EffectController::Instance()->SpawnFxExplodeNormal(GetCenterBodyPoint() + away);
  CameraController::Instance()->AddShake(CameraShakeType::Medium);
  PlaySfx(sfxBlast);
}

Vec2 BaseBoss::HeadPlace() const {
  const float above = (Height() + kBarDistance) * object.scale.y;
  return object.World() + Vec2{0, std::min(above, HighestBar())};
}

// Clear of its face.
Vec2 BaseBoss::TextPlace() const {
  const Vec2 head = HeadPlace();
  return {head.x, std::min(head.y + kBarDistance, View::Top() - kTextsBelowTop)};
}

void BaseBoss::DropGold() {
  for (int coin = 0; coin < kCoins; ++coin) {
    const Vec2 away = looks.InCircle() * kCoinsReach;
    EffectController::Instance()->SpawnGold(object.World() + away, bounty / kCoins);
  }
}
