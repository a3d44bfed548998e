/*
 * Draws a bolt from the top of the view down to a point, and a smoke line that dissolves by
 * itself. Enabling the smoke restores its full colours and sets its width to zero; Active then
 * lays its points, and each frame drifts, widens and fades them until the object hides itself.
 */
#include "heroes_realtime/base/hero_effects.h"

#include "core/effects/effect_controller.h"
#include "engine/engine.h"

namespace {
// Smoke that curls apart, widens and fades.
class LineSmokeTrail : public Component {
public:
  void Active(Vec2 way) {  // in world units
    constexpr int kPoints = 10;
    line->points.clear();
    for (int i = 0; i < kPoints; ++i) line->points.push_back(way * (kUnitsInWorldUnit * float(i) / (kPoints - 1)));
  }

  void OnCreate() override {
    line = object.Get<Line>();
    startColors = line->strokes.at(0).colors;
  }
  void OnEnable() override {
    smokeChangeAmount = 0;
    left = 1;
    Paint();
  }
  void OnFrame() override {
    constexpr float kFading = 4, kGone = .009f, kStepsInSecond = 60;
    smokeChangeAmount += looks.Range(.001f, .007f) * Time::frame;
    // The cap keeps a frame longer than a quarter of a second from turning the share negative. At
    // 60 frames a second, left falls below kGone after a little over a second.
    left *= 1 - std::min(kFading * Time::frame, 1.f);
    const float step = smokeChangeAmount * kUnitsInWorldUnit * kStepsInSecond * Time::frame;
    for (std::size_t i = 0; i < line->points.size(); ++i)
      line->points[i] += (i % 2 ? Vec2{1, 1} : Vec2{-1, .5f}) * step;
    Paint();
    if (left < kGone) object.Hide();
  }

private:
  Ref<Line> line;
  std::vector<Color> startColors;
  float smokeChangeAmount = 0;
  float left = 1;  // of its colours

  void Paint() {
    constexpr float kWidening = 300;
    Stroke& smoke = line->strokes.at(0);
    smoke.soft = smokeChangeAmount * kWidening * kUnitsInWorldUnit;
    smoke.widths = {smoke.soft};
    // Fading starts from the stored colours each time, since left already holds the whole loss so
    // far.
    for (std::size_t i = 0; i < startColors.size(); ++i) smoke.colors[i] = startColors[i].Faded(left);
  }
};
COMPONENT(LineSmokeTrail)
}  // namespace

void ShowThunderbolt(Vec2 place) {
  BaseEffect& bolt = EffectController::Instance()->SpawnFx("effects/thunder", place);
  bolt.object.Get<Line>().Join(Vec2{place.x, View::Top()}, place);
}

void ShowSmokeLine(Vec2 from, Vec2 to) {
  EffectController::Instance()->SpawnFx("effects/smoke_line", from).object.Get<LineSmokeTrail>().Active(to - from);
}
