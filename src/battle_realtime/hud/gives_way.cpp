// Enemies walk in behind the counters at the upper edge. While one is there, the counter's ground is fainter,
// so that nobody misses the first of a wave. Its number stays clear: a wave's start is when many look at it.
#include "battle_realtime/combat/areas.h"
#include "engine/draw/frames.h"
#include "engine/engine.h"

namespace {
class GivesWay : public Component {
public:
  float faint = .65f;  // what is left of the ground; buttons must be found at once, also in a crowd
  FIELDS(faint)
  void OnCreate() override { tint = object.Get<Image>().tint; }
  void OnFrame() override {
    constexpr double kPause = .15;  // seconds between two looks: one in each frame is what late battles feel
    constexpr float kFades = .25f;
    if (Time::now >= nextLook) {
      nextLook = Time::now + kPause;
      aim = IsSomebodyBehind() ? faint : 1;
    }
    const float step = Time::frame / kFades;
    share = std::clamp(aim, share - step, share + step);
    object.Get<Image>().tint = tint.Faded(share);
  }

private:
  double nextLook = 0;
  float aim = 1, share = 1;
  Color tint;

  bool IsSomebodyBehind() const {
    constexpr float kHead = .8f;  // world units above the body that can be hit
    const Vec2 size = object.Get<Image>().Size() * (1 / kUnitsInWorldUnit);
    const Vec2 place = WorldBehind(object) - Vec2{0, kHead / 2};
    return !EnemiesInBox(place, size + Vec2{0, kHead}, 0, 1).empty();
  }
};
COMPONENT(GivesWay)
}  // namespace
