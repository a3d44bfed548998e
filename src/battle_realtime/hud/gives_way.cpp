// Enemies walk in behind the counters at the upper edge. While one is there, the counter is only faintly seen, so that
// nobody misses the first of a wave.
#include "battle_realtime/combat/areas.h"
#include "engine/draw/frames.h"
#include "engine/engine.h"

namespace {
class GivesWay : public Component {
public:
  void OnFrame() override {
    constexpr float kFaint = .4f, kSeconds = .25f;
    const float aim = IsSomebodyBehind() ? kFaint : 1, step = Time::frame / kSeconds;
    float& alpha = object.Get<Group>().alpha;
    alpha = std::clamp(aim, alpha - step, alpha + step);
  }

private:
  bool IsSomebodyBehind() const {
    constexpr float kHead = .8f;  // world units above the body that can be hit
    const Vec2 size = object.Get<Image>().Size() * (1 / kUnitsInWorldUnit);
    const Vec2 place = WorldBehind(object) - Vec2{0, kHead / 2};
    return !EnemiesInBox(place, size + Vec2{0, kHead}, 0, 1).empty();
  }
};
COMPONENT(GivesWay)
}  // namespace
