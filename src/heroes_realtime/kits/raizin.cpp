// Raizin calls lightning out of the sky: it hits at once and leaps to others. His wrath strikes everybody on the field.
#include "heroes_realtime/hero_kit.h"

struct AS_ThunderWrath : BaseActiveSkillData {
  float damageMultiply = 0;  // of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct PS_ThunderSplash : BaseSkillData {
  float radius = 2;
  int bounces = 0;
  FIELDS_OF(BaseSkillData, radius, bounces)
};
struct PS_StaticField : BaseSkillData {
  float radius = 0;
  float percentHealthAsDamage = 0;
  FIELDS_OF(BaseSkillData, radius, percentHealthAsDamage)
};
RECORDS(Raizin, AS_ThunderWrath, PS_ThunderSplash, PS_StaticField)

namespace {
class HeroRaizin : public BaseHero {
  static constexpr float kStrikeDelay = .1f;   // seconds
  static constexpr std::size_t kMostNear = 5;  // for leaps and the static field; whom he has hit may be among them
  static constexpr int kLeaps = 2;             // before he has learned more
  static constexpr float kStrengthOfLeap[] = {.6f, .55f, .5f, .45f, .4f};  // by how many there are

  KitSkill<AS_ThunderWrath> wrath{*this};
  KitSkill<PS_ThunderSplash> leaps{*this};
  KitSkill<PS_StaticField> staticField{*this};

  void CastSkill() override {
    PlaySfx("sfx_storm");
    CameraController::Instance()->AddShake(CameraShakeType::Heavy);
    const AttackData attack = SkillAttack(wrath, wrath->damageMultiply * stats.attackPerSecond, wrath->initialDamage);
    for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies()) {
      ShowThunderbolt(enemy->SeenMiddle());
      enemy->TakeAttack(attack);
    }
  }

  void ReleaseNormalAttack() override {
    Strike(target, GetNormalAttackData(1));
    PlaySfx(sfxShot);
  }

  void Strike(Ref<BaseUnit> enemy, const AttackData& attack) {
    ShowThunderbolt(enemy->SeenMiddle());
    After(kStrikeDelay, [enemy, attack] {
      if (enemy) enemy->TakeAttack(attack);
    });
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (hit.type == DamageType::SPLASH) return;
    Leap(*hit.victim);
    if (staticField && hit.isCrit) Shock(hit.victim->GetCenterBodyPoint());
  }

  void Leap(const BaseUnit& from) {
    const int most = leaps ? leaps->bounces : kLeaps;
    AttackData attack = GetNormalAttackData(kStrengthOfLeap[std::clamp(most, 1, 5) - 1]);
    attack.type = DamageType::SPLASH;
    attack.critType = AttackCritType::None;
    Enemies near =
        EnemiesWithin(from.GetCenterBodyPoint(), leaps ? leaps->radius : PS_ThunderSplash().radius, kMostNear);
    std::erase_if(near, [&](const Ref<BaseUnit>& enemy) { return enemy.Get() == &from; });
    near.resize(std::min(near.size(), std::size_t(most)));
    for (const Ref<BaseUnit>& enemy : near) Strike(enemy, attack);
  }

  void Shock(Vec2 centre) {
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(centre, staticField->radius, kMostNear))
      if (enemy->object.Get<BaseEnemy>().type == EnemyType::NORMAL)
        enemy->TakeDirectDamage(*this,
                                {.damage = enemy->hp * staticField->percentHealthAsDamage, .isShowDamage = false});
  }
};
COMPONENT(HeroRaizin)
}  // namespace
