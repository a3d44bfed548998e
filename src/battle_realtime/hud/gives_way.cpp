// Enemies walk in behind the counters at the upper edge. While one is there, the counter is only faintly seen, so that
// nobody misses the first of a wave.
#include "battle_realtime/combat/areas.h"
#include "engine/draw/frames.h"
#include "engine/engine.h"

namespace {
class GivesWay : public Component {
public:
  float faint = .4f;  // what is left of it; buttons must be found at once, also in a crowd
  FIELDS(faint)
  void OnFrame() override {
    constexpr double kPause = .15;  // seconds between two looks: one in each frame is what late battles feel
    constexpr float kFades = .25f;
    if (Time::now >= nextLook) {
      nextLook = Time::now + kPause;
      aim = IsSomebodyBehind() ? faint : 1;
    }
    float& alpha = object.Get<Group>().alpha;
    const float step = Time::frame / kFades;
    alpha = std::clamp(aim, alpha - step, alpha + step);
  }

private:
  double nextLook = 0;
  float aim = 1;

  bool IsSomebodyBehind() const {
    constexpr float kHead = .8f;  // world units above the body that can be hit
    const Vec2 size = object.Get<Image>().Size() * (1 / kUnitsInWorldUnit);
    const Vec2 place = WorldBehind(object) - Vec2{0, kHead / 2};
    return !EnemiesInBox(place, size + Vec2{0, kHead}, 0, 1).empty();
  }
};
COMPONENT(GivesWay)
}  // namespace
