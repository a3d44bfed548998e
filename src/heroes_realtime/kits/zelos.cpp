// Zelos raises a dark wall across the lane, and friends of his faction strike harder while it grows.
#include "heroes_realtime/hero_kit.h"

struct SK_Zelos_Active : BaseActiveSkillData {
  float damageMultiply = 3;  // of what his attacks do in a second ...
  float baseDuration = 0;    // ... in so many seconds of wall
  float intervalApplyDamage = .5f;
  float duration = 0;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, baseDuration, intervalApplyDamage, duration)
};
struct SK_Zelos_Passive_2 : BaseSkillData {};
RECORDS(Zelos, SK_Zelos_Active, SK_Zelos_Passive_2)

namespace {
class HeroZelos : public BaseHero {
  KitSkill<SK_Zelos_Active> wall{*this};
  KitSkill<SK_Zelos_Passive_2> brotherhood{*this};

  void CastSkill() override {
    PlaySfx("sfx_dark");
    Start(RaiseWall());
    if (!brotherhood) return;
    for (const Ref<BaseUnit>& ally : GameController::Instance()->mode->GetUnitByFactions(Faction()))
      if (ally.Get() != this && ally->object.Find<BaseHero>())
        ally->buffController->TakeBuffs(brotherhood.Effects().buffs);
  }

  Routine RaiseWall() {
    const Ref<BaseEffect> dark = EffectController::Instance()->SpawnFx("effects/dark_wall", {0, skillDestination.y});
    const float share = wall->damageMultiply / wall->baseDuration * wall->intervalApplyDamage;
    for (int hits = CountHits(wall->duration, wall->intervalApplyDamage); hits > 0; --hits) {
      HitAll(EnemiesInBand(skillDestination.y, wall->height), SkillAttack(wall, share * stats.attackPerSecond),
             "effects/hit");
      co_await Seconds(wall->intervalApplyDamage);
    }
    dark->End();
  }
};
COMPONENT(HeroZelos)
}  // namespace
