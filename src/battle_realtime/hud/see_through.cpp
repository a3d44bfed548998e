// What lies over the field lets him see who comes behind it:
//   { "name": "icPowerUp", "SeeThrough": {}, "Image": { "sprite": "icon/glyph?g=💪&w=46" } }
#include "battle_realtime/controller/game_controller.h"
#include "engine/engine.h"
#include "engine/ui/places.h"

namespace {
class SeeThrough : public Frame {
public:
  float least = .35f;  // of its opacity; a button that pales further would seem to be off
  FIELDS(least)
  void OnFrame() override {
    constexpr float kFades = 4;  // a second
    constexpr double kBetweenLooks = .1;
    if (Time::Reached(Time::real, nextLook)) {
      nextLook = Time::real + kBetweenLooks;
      wanted = HidesEnemy() ? least : 1;
    }
    const float step = kFades * Time::realFrame;
    alpha = std::clamp(wanted, alpha - step, alpha + step);
  }
  void Change(DrawState& state) const override { state.alpha *= alpha; }

private:
  float alpha = 1, wanted = 1;
  double nextLook = 0;

  bool HidesEnemy() const {
    constexpr Vec2 kHalfEnemy{40, 50};
    const Ref<GameController> battle = GameController::Instance();
    if (!battle) return false;
    const Box own = BoxOf(object).Moved(object.position), near{own.low - kHalfEnemy, own.high + kHalfEnemy};
    const Vec2 corner = PlaceOn(*object.Parent(), {}), pixel = PlaceOn(*object.Parent(), {1, 1}) - corner;
    return std::ranges::any_of(battle->GetEnemies(), [&](const Ref<BaseUnit>& enemy) {
      if (enemy->IsDead()) return false;
      const Vec2 at = corner + View::ToPixels(enemy->object.World()) * pixel + Vec2{0, kHalfEnemy.y};
      return at.x > near.low.x && at.x < near.high.x && at.y > near.low.y && at.y < near.high.y;
    });
  }
};
COMPONENT(SeeThrough)
}  // namespace
