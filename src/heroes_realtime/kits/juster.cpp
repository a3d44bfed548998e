// Juster calls a bomber that flies over the whole lane. His critical hits take the strength out of enemies.
#include "heroes_realtime/hero_kit.h"

struct AS_PlaneBomb : BaseActiveSkillData {
  int numberBombs = 0;
  float damageMultiplyPerBomb = 0;  // of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, numberBombs, damageMultiplyPerBomb)
};
struct PS_DebuffAttack : BaseSkillData {};
RECORDS(Juster, AS_PlaneBomb, PS_DebuffAttack)

namespace {
class HeroJuster : public BaseHero {
  static constexpr float kPlaneSeconds = 5, kFirstBomb = 2.5f;  // from below the screen to above it
  static constexpr float kBetweenBombs = .3f, kFallSeconds = .5f;
  static constexpr float kPlaneRoom = 3;                        // world units below and above the screen
  static constexpr float kBelow = 4, kAbove = 2, kBesides = 1;  // where no bomb falls, from the screen's edges

  KitSkill<AS_PlaneBomb> bombs{*this};
  KitSkill<PS_DebuffAttack> weakening{*this};

  void BeginCast() override { PlaySfx("sfx_plane"); }  // it is heard before it is seen
  void CastSkill() override {
    Object& plane = PoolingController::Get("models/battle/bullets/plane", GameController::Instance()->object);
    plane.SetWorld({View::camera.x, View::Bottom() - kPlaneRoom});
    plane.Show();
    MoveTo(plane, {View::camera.x, View::Top() + kPlaneRoom}, kPlaneSeconds,
           {.ease = Ease::LINEAR, .done = [&plane] { plane.Hide(); }});
    Start(DropBombs());
  }

  Routine DropBombs() {
    co_await Seconds(kFirstBomb);
    const float low = View::Bottom() + kBelow, high = View::Top() - kAbove;
    for (int bomb = 1; bomb <= bombs->numberBombs; ++bomb) {
      const Vec2 point{chance.Range(View::Left() + kBesides, View::Right() - kBesides),
                       low + (high - low) * float(bomb) / float(bombs->numberBombs)};
      DropOn(point, "models/battle/bullets/grenade", kFallSeconds, [this, point] {
        Explode(point, bombs->radius, SkillAttack(bombs, bombs->damageMultiplyPerBomb * stats.attackPerSecond));
      });
      co_await Seconds(kBetweenBombs);
    }
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (weakening && hit.isCrit) hit.victim->debuffController->TakeDebuffs(weakening.Effects().debuffs);
  }
};
COMPONENT(HeroJuster)
}  // namespace
