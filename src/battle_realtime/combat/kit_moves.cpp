// The moves that kits of heroes and turrets have in common.
#include "battle_realtime/combat/areas.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/audio_tag.h"
#include "core/camera_controller.h"
#include "core/facing.h"
#include "core/pooling_controller.h"

namespace {
constexpr float kThrowHeight = 1.2f;
constexpr float kSky = 15;  // above where something falls
}  // namespace

// ---- shots
void BasePlayer::Shoot(const AttackData& attack, const Volley& volley) {
  const Vec2 from = volley.from.value_or(puppet->PartTip(weapon));
  const Ref<BaseUnit> aimedAt = volley.toward ? Ref<BaseUnit>() : target;
  if (aimedAt) angleAtTarget = AngleFromUp(aimedAt->GetCenterBodyPoint() - from);
  const float angle =
      volley.toward ? AngleFromUp(*volley.toward - object.World()) : puppet->aim.value_or(angleAtTarget);
  const float middle = float(volley.bullets - 1) / 2, atAim = volley.isCentred ? middle : std::ceil(middle);
  for (int i = 0; i < volley.bullets; ++i) {
    const float turn = volley.step * (float(i) - atAim);
    const bool isPiercing = volley.isPiercing || (volley.ratePierce > 0 && chance.Roll(volley.ratePierce));
    BaseBullet& shot =
        BaseBullet::Fire(volley.model.empty() ? bullet : volley.model, {.from = from,
                                                                        .angle = angle + turn,
                                                                        .attack = attack,
                                                                        .target = aimedAt,
                                                                        .turn = turn,
                                                                        .speedMultiply = volley.speedMultiply,
                                                                        .isPiercing = isPiercing,
                                                                        .afterHit = volley.afterHit});
    if (volley.model.empty()) shot.object.scale = shot.object.scale * scaleBullet;
    shot.scaleImpact = scaleImpact;
    if (volley.prepare) volley.prepare(shot, i);
  }
  if (!volley.isQuiet) ShowShot();
}

void BasePlayer::ShootThree(const AttackData& middle, const AttackData& sides, Volley volley) {
  volley.bullets = 3;
  volley.prepare = [&](BaseBullet& shot, int index) { shot.attack = index == 1 ? middle : sides; };
  Shoot(middle, volley);
}

void BasePlayer::ShootRow(float y, int bullets, float fromEdge, const std::string& model, const AttackData& attack) {
  const float left = View::Left() + fromEdge, width = View::Right() - fromEdge - left;
  for (int i = 0; i < bullets; ++i) {
    const float x = left + width * float(i) / float(std::max(bullets - 1, 1));
    BaseBullet::Fire(model, {.from = {x, y}, .attack = attack, .isPiercing = true});
  }
}

void BasePlayer::SplitAllRound(const BaseBullet& whole, BaseUnit& victim, int shards, float share) {
  for (int shard = 0; shard < shards; ++shard) ShootShard(whole, victim, 360 * float(shard) / float(shards), share);
}

void BasePlayer::SplitInThree(const BaseBullet& whole, BaseUnit& victim, float share) {
  for (const float sector : {-90.f, 0.f, 90.f}) ShootShard(whole, victim, sector + chance.Range(-45, 45), share);
}

void BasePlayer::ShootShard(const BaseBullet& whole, BaseUnit& victim, float turn, float share) {
  BaseBullet& shard = BaseBullet::Fire(bullet, {.from = victim.GetCenterBodyPoint(),
                                                .angle = whole.object.angle + turn,
                                                .attack = whole.attack,
                                                .isPiercing = true,
                                                .startUnit = victim});
  shard.attack.damageMultiply *= share;
}

float BasePlayer::ShareOfBullet(int bullets) {
  constexpr float kShares[] = {1, .55f, .4f, .35f};
  return kShares[std::clamp(bullets, 1, 4) - 1];
}

BaseBullet& BasePlayer::Shoot(const std::string& model, BaseBullet::Shot shot) {
  shot.from = puppet->PartTip(weapon);
  return BaseBullet::Fire(model, shot);
}

void BasePlayer::ShowShot() {
  if (!sfxShot.empty()) PlaySfx(sfxShot);
  if (!fxShot.empty()) EffectController::Instance()->SpawnFx(fxShot, puppet->PartTip(weapon));
}

AttackData BasePlayer::SkillAttack(const AnyKitSkill& skill, float attacks, float initialDamage) {
  AttackData attack{.attacker = *this,
                    .type = skill.IsActive() ? DamageType::ACTIVE_SKILL : DamageType::PASSIVE_SKILL,
                    .initialDamage = initialDamage,
                    .damageMultiply = attacks};
  skill.Effects().PutOn(attack);
  return attack;
}

// ---- what flies to a point, and blasts
void BasePlayer::ThrowTo(Vec2 point, const std::string& model, float seconds, Action landed) {
  Fly(puppet->PartTip(weapon), point, kThrowHeight, model, seconds, std::move(landed));
}

void BasePlayer::DropOn(Vec2 point, const std::string& model, float seconds, Action landed) {
  Fly(point + Vec2{0, kSky}, point, 0, model, seconds, std::move(landed));
}

Object& BasePlayer::Fly(Vec2 from, Vec2 to, float height, const std::string& model, float seconds, Action landed) {
  Object& flying = PoolingController::Get(model, GameController::Instance()->object);
  flying.SetWorld(from);
  flying.Show();
  const auto fly = [&flying, from, way = to - from, height](float part) {
    flying.SetWorld(from + way * part + Vec2{0, height * 4 * part * (1 - part)});
  };
  const auto land = [&flying, landed = std::move(landed)] {
    flying.Hide();
    landed();
  };
  Animate(flying, seconds, fly, {.ease = Ease::LINEAR, .done = land});
  return flying;
}

void BasePlayer::Explode(Vec2 point, float radius, const AttackData& attack) {
  EffectController::Instance()->SpawnFxExplodeBig(point);
  CameraController::Instance()->AddShake(CameraShakeType::Light);
  PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
  HitAll(EnemiesWithin(point, radius), attack);
}

int BasePlayer::CountHits(float duration, float interval) { return std::max(1, int(std::lround(duration / interval))); }

void BasePlayer::Splash(const BaseUnit& victim, float radius, float damage) {
  for (const Ref<BaseUnit>& enemy : EnemiesAround(victim, radius)) {
    if (enemy->IsDead()) continue;
    EffectController::Instance()->SpawnImpact("effects/hit", enemy->SeenMiddle());
    enemy->TakeDamage({{DamageType::SPLASH, damage}, *this, enemy}, true);
  }
}

// ---- rage
void BasePlayer::Rage(const StatsModifiers& gains, float seconds, const std::string& sound) {
  if (rage) return;
  if (!sound.empty()) PlaySfx(sound);
  rage = gains;
  ReloadStats();
  const Ref<BaseEffect> glow = EffectController::Instance()->SpawnFx("effects/fury", object);
  After(seconds, [this, glow] {
    rage.reset();
    ReloadStats();
    glow->End();
  });
}

void BasePlayer::LoadDynamicModifiers() {
  BaseUnit::LoadDynamicModifiers();
  if (rage) modifiers += *rage;
}
