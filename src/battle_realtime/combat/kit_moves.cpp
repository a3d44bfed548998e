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
constexpr float kFromEdge = .6f;    // of a row's outer bullets
constexpr float kBesideBody = .7f;  // from a body's middle: what starts there does not touch it
constexpr float kSky = 15;          // above where something falls
}  // namespace

// ---- shots
void BasePlayer::Shoot(const AttackData& attack, const Volley& volley) {
  const Vec2 from = puppet->PartTip(weapon);
  const Ref<BaseUnit> aimedAt = volley.toward ? Ref<BaseUnit>() : target;
  const float angle = volley.toward ? AngleFromUp(*volley.toward - from) : puppet->aim.value_or(0);
  for (int i = 0; i < volley.bullets; ++i) {
    const float turn = volley.step * (float(i) - float(volley.bullets - 1) / 2);
    BaseBullet& shot =
        BaseBullet::Fire(volley.model.empty() ? bullet : volley.model, {.from = from,
                                                                        .angle = angle + turn,
                                                                        .attack = attack,
                                                                        .target = aimedAt,
                                                                        .turn = turn,
                                                                        .speedMultiply = volley.speedMultiply,
                                                                        .isPiercing = volley.isPiercing});
    if (volley.model.empty()) shot.object.scale = shot.object.scale * scaleBullet;
    shot.scaleImpact = scaleImpact;
  }
  ShowShot();
}

void BasePlayer::ShootThree(AttackData attack, float sides, Volley volley) {
  Shoot(attack, volley);
  attack.damageMultiply *= sides;
  attack.type = DamageType::UNKNOWN;  // what follows from a normal attack follows from the middle one alone
  volley.bullets = 2;
  volley.step *= 2;
  Shoot(attack, volley);
}

void BasePlayer::ShootRow(float y, int bullets, const std::string& model, const AttackData& attack) {
  const float left = View::Left() + kFromEdge, width = View::Right() - kFromEdge - left;
  for (int i = 0; i < bullets; ++i) {
    const float x = left + width * float(i) / float(std::max(bullets - 1, 1));
    BaseBullet::Fire(model, {.from = {x, y}, .attack = attack, .isPiercing = true});
  }
}

void BasePlayer::Burst(const BaseUnit& victim, int shards, float attacks) {
  AttackData attack = GetNormalAttackData(attacks);
  attack.type = DamageType::UNKNOWN;  // they don't burst again
  const float first = chance.Range(0, 360);
  for (int shard = 0; shard < shards; ++shard) {
    const float angle = first + 360 * float(shard) / float(shards);
    const Vec2 from = victim.GetCenterBodyPoint() + Vec2{0, kBesideBody}.Turned(angle);
    BaseBullet::Fire(bullet, {.from = from, .angle = angle, .attack = attack, .isPiercing = true});
  }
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
  PlaySfx(sfxShot);
  if (!fxShot.empty()) EffectController::Instance()->SpawnFx(fxShot, puppet->PartTip(weapon));
}

AttackData BasePlayer::SkillAttack(const AnyKitSkill& skill, float attacks) {
  AttackData attack{.attacker = *this,
                    .type = skill.IsActive() ? DamageType::ACTIVE_SKILL : DamageType::PASSIVE_SKILL,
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

void BasePlayer::Fly(Vec2 from, Vec2 to, float height, const std::string& model, float seconds, Action landed) {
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
}

void BasePlayer::Explode(Vec2 point, float radius, const AttackData& attack) {
  EffectController::Instance()->SpawnFx("effects/explosion_big", point);
  CameraController::Instance()->AddShake(ShakeKind::LIGHT);
  PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
  HitAll(EnemiesWithin(point, radius), attack);
}

int BasePlayer::CountHits(float duration, float interval) { return std::max(1, int(std::lround(duration / interval))); }

void BasePlayer::Splash(const BaseUnit& victim, float radius, float damage) {
  for (const Ref<BaseUnit>& enemy : EnemiesAround(victim, radius)) {
    if (enemy->IsDead()) continue;
    EffectController::Instance()->SpawnFx("effects/hit", enemy->GetCenterBodyPoint());
    enemy->TakeDamage({{DamageType::SPLASH, damage}, *this, enemy}, true);
  }
}

// ---- rage
void BasePlayer::Rage(const AnyKitSkill& skill, float seconds) {
  if (rage) return;
  rage = &skill;
  ReloadStats();
  const Ref<BaseEffect> glow = EffectController::Instance()->SpawnFx("effects/fury", object);
  After(seconds, [this, glow] {
    rage = nullptr;
    ReloadStats();
    glow->End();
  });
}

void BasePlayer::LoadDynamicModifiers() {
  BaseUnit::LoadDynamicModifiers();
  if (rage) modifiers += rage->Modifiers();
}
