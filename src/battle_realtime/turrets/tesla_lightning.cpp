#include "battle_realtime/turrets/tesla_lightning.h"

#include "engine/draw/view.h"
#include "engine/effects/line.h"
#include "engine/objects/clock.h"

COMPONENT(TeslaLightning)

void TeslaLightning::Join(Vec2 start, Vec2 end) {
  if (timer <= 0) {
    timer += duration;
    object.SetWorld(start);
    const Vec2 way = object.ToLocal(end) * kUnitsInWorldUnit;
    object.Get<Line>().points = GenerateLightningBolt({}, way, generations, chaosFactor);
  }
  timer -= Time::frame;
}

std::vector<Vec2> GenerateLightningBolt(Vec2 start, Vec2 end, int generations, float chaosFactor) {
  std::vector<Vec2> bolt((std::size_t(1) << generations) + 1, start);
  bolt.back() = end;
  float offset = (end - start).Length() * chaosFactor;
  for (std::size_t half = bolt.size() / 2; half > 0 && bolt.size() > 2; half /= 2, offset /= 2) {
    for (std::size_t middle = half; middle < bolt.size(); middle += 2 * half) {
      const Vec2 from = bolt[middle - half], way = bolt[middle + half] - from;
      bolt[middle] = from + way * .5f + Vec2{-way.y, way.x}.Normal() * looks.Range(-offset, offset);
    }
  }
  return bolt;
}
