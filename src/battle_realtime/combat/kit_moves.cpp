// The moves that kits of heroes and turrets have in common.
#include "battle_realtime/combat/areas.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/pooling_controller.h"

namespace {
constexpr float kFanStep = 5;  // degrees between two bullets
constexpr float kThrowHeight = 1.2f;

// Each bullet of a fan is weaker than a single one, all together are stronger.
float ShareOfBullet(int bullets) {
  constexpr float kShares[] = {1, .55f, .4f, .35f};
  return kShares[std::clamp(bullets, 1, 4) - 1];
}
}  // namespace

AttackData BasePlayer::SkillAttack(const AnyKitSkill& skill, float attacks) {
  AttackData attack{.attacker = *this,
                    .type = skill.IsActive() ? DamageType::ACTIVE_SKILL : DamageType::PASSIVE_SKILL,
                    .damageMultiply = attacks};
  skill.Effects().PutOn(attack);
  return attack;
}

BaseBullet& BasePlayer::Shoot(const std::string& model, BaseBullet::Shot shot) {
  shot.from = puppet->PartTip(weapon);
  return BaseBullet::Fire(model, shot);
}

void BasePlayer::ShowShot() {
  PlaySfx(sfxShot);
  if (!fxShot.empty()) EffectController::Instance()->SpawnFx(fxShot, puppet->PartTip(weapon));
}

void BasePlayer::ShootFan(int bullets, float damageMultiply) {
  const AttackData attack = GetNormalAttackData(ShareOfBullet(bullets) * damageMultiply);
  for (int i = 0; i < bullets; ++i)
    Shoot(bullet, {.attack = attack, .target = target, .turn = kFanStep * (float(i) - float(bullets - 1) / 2)});
  ShowShot();
}

void BasePlayer::ThrowTo(Vec2 point, const std::string& model, float seconds, Action landed) {
  const Vec2 from = puppet->PartTip(weapon);
  Object& thrown = PoolingController::Get(model, GameController::Instance()->object);
  thrown.SetWorld(from);
  thrown.Show();
  const auto fly = [&thrown, from, way = point - from](float part) {
    thrown.SetWorld(from + way * part + Vec2{0, kThrowHeight * 4 * part * (1 - part)});
  };
  const auto land = [&thrown, landed = std::move(landed)] {
    thrown.Hide();
    landed();
  };
  Animate(thrown, seconds, fly, {.ease = Ease::LINEAR, .done = land});
}

void BasePlayer::Splash(const BaseUnit& victim, float radius, float damage) {
  for (const Ref<BaseUnit>& enemy : EnemiesWithin(victim.GetCenterBodyPoint(), radius)) {
    if (enemy.Get() == &victim || enemy->IsDead()) continue;
    EffectController::Instance()->SpawnFx("effects/hit", enemy->GetCenterBodyPoint());
    enemy->TakeDamage({{DamageType::SPLASH, damage}, *this, enemy}, true);
  }
}
