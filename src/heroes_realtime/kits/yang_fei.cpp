// YangFei opens her fans, and every enemy bleeds. Every few volleys pierce, and some of their bullets have a gift of
// their own.
#include "heroes_realtime/hero_kit.h"

struct SK_YangFei_0 : BaseActiveSkillData {
  float damageMultiply = 0;        // of an attack
  float maxHpDamagePerSecond = 0;  // of the victim's HP ...
  float maxDamageByAttack = 2;     // ... but no more than so many attacks
  int bleedDuration = 4;           // seconds
  FIELDS_OF(BaseActiveSkillData, damageMultiply, maxHpDamagePerSecond, maxDamageByAttack, bleedDuration)
};
struct SK_YangFei_1 : BaseSkillData {
  int bullets = 1;
  FIELDS_OF(BaseSkillData, bullets)
};
struct SK_YangFei_2 : BaseSkillData {
  int intervalHit = 7;  // volleys between two special ones
  float regenMp = 0;
  FIELDS_OF(BaseSkillData, intervalHit, regenMp)
};
RECORDS(YangFei, SK_YangFei_0, SK_YangFei_1, SK_YangFei_2)

namespace {
class HeroYangFei : public BaseHero {
  static constexpr float kStrikeDelay = 1;

  KitSkill<SK_YangFei_0> dance{*this};
  KitSkill<SK_YangFei_1> fan{*this};
  KitSkill<SK_YangFei_2> gifts{*this};
  int volleys = 0;  // since the last special one

  void CastSkill() override {
    EffectController::Instance()->SpawnFx("effects/petals", View::camera);
    Start(LetAllBleed());
  }
  Routine LetAllBleed() {
    co_await Seconds(kStrikeDelay);
    PlaySfx("sfx_swords");
    CameraController::Instance()->AddShake(ShakeKind::MEDIUM);
    AttackData attack = SkillAttack(dance, dance->damageMultiply);
    attack.critType = AttackCritType::Critable;
    const Enemies struck = GameController::Instance()->GetEnemies();
    HitAll(struck, attack, "effects/sword_cut");
    for (int second = 0; second < dance->bleedDuration; ++second) {
      co_await Seconds(1);
      for (const Ref<BaseUnit>& enemy : struck)
        if (enemy && !enemy->IsDead()) Bleed(*enemy);
    }
  }
  void Bleed(BaseUnit& enemy) {
    const float damage =
        std::min(enemy.stats.maxHp * dance->maxHpDamagePerSecond, stats.attack * dance->maxDamageByAttack);
    enemy.TakeDamageOverTime({{.type = DamageType::BLEED, .damage = damage, .isIgnoreDefense = true}, *this, enemy});
  }

  void ReleaseNormalAttack() override {
    const int bullets = fan ? fan->bullets : 1;
    AttackData attack = GetNormalAttackData(ShareOfBullet(bullets));
    const bool isSpecial = gifts && volleys++ >= gifts->intervalHit;
    if (isSpecial) {
      volleys = 0;
      GiveOne(attack);
    }
    Shoot(attack, {.bullets = bullets, .isPiercing = isSpecial});
  }
  void GiveOne(AttackData& attack) {  // MP for the castle, or one of the debuffs
    const std::vector<StatsAdjustmentData>& debuffs = gifts.Effects().debuffs;
    const int gift = chance.Index(int(debuffs.size()) + 1);
    if (gift == int(debuffs.size()))
      BaseCastle::Instance()->AdjustMp(gifts->regenMp);
    else
      attack.listStatsAdjustmentData = {debuffs[std::size_t(gift)]};
  }
};
COMPONENT(HeroYangFei)
}  // namespace
