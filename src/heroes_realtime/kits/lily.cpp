// Lily brings a snow storm over the whole field. Her shots slow and hurt all around their target, and the castle
// regains its MP faster.
#include "heroes_realtime/hero_kit.h"

struct AS_Lily : BaseActiveSkillData {
  float interval = .5f;
  float duration = 0;
  float damageMultiplyPerNova = 0;  // of an attack
  FIELDS_OF(BaseActiveSkillData, interval, duration, damageMultiplyPerNova)
};
struct PS_LilySplash : BaseSkillData {
  float radius = 1.2f;
  float damageMultiply = 0;  // of the hit
  FIELDS_OF(BaseSkillData, radius, damageMultiply)
};
struct PS_LilyRegenMp : BaseSkillData {
  float percentBonus = 0;
  FIELDS_OF(BaseSkillData, percentBonus)
};
RECORDS(Lily, AS_Lily, PS_LilySplash, PS_LilyRegenMp)

namespace {
class HeroLily : public BaseHero {
  static constexpr int kNovas = 10;  // at once
  static constexpr float kNovaRadius = 1, kFromEdge = .5f, kAboveWall = .7f;

  KitSkill<AS_Lily> storm{*this};
  KitSkill<PS_LilySplash> splash{*this};
  KitSkill<PS_LilyRegenMp> spring{*this};

  void Active(Vec2 place) override {
    BaseHero::Active(place);
    if (!spring) return;
    BaseCastle::Instance()->bonusMpRegenPercent += spring->percentBonus;
    BaseCastle::Instance()->ReloadStats();
  }

  void CastSkill() override {
    PlaySfx("sfx_blizzard");
    Start(Storm());
  }
  Routine Storm() {
    const Ref<BaseEffect> snow = EffectController::Instance()->SpawnFx("effects/snow_storm", View::camera);
    const int strikes = CountHits(storm->duration, storm->interval);
    const AttackData attack = SkillAttack(storm, storm->damageMultiplyPerNova);
    for (int strike = 0; strike < strikes; ++strike) {
      for (int nova = 0; nova < kNovas; ++nova) StrikeAnywhere(attack);
      co_await Seconds(storm->interval);
    }
    snow->End();
    object.Get<Speaker>().Silence();  // the storm is over
    CompleteSkill();
  }
  void StrikeAnywhere(const AttackData& attack) {
    const Vec2 point{chance.Range(View::Left() + kFromEdge, View::Right() - kFromEdge),
                     chance.Range(WallY() + kAboveWall, View::Top() - kFromEdge)};
    EffectController::Instance()->SpawnFx("effects/ice", point);
    HitAll(EnemiesWithin(point, kNovaRadius), attack);
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (!splash || hit.type != DamageType::NORMAL_ATTACK) return;
    for (const Ref<BaseUnit>& enemy : EnemiesWithin(hit.victim->GetCenterBodyPoint(), splash->radius))
      enemy->debuffController->TakeDebuffs(splash.Effects().debuffs);
    Splash(*hit.victim, splash->radius, splash->damageMultiply * hit.damage);
  }
};
COMPONENT(HeroLily)
}  // namespace
