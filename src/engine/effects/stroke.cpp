/*
 * Turns a path of pixels into ribbons, one for each stroke, in list order so that later ones lie
 * on top. Divide adds points where widths and colours change, DrawStrokes brings them to pixels
 * and tints them, and RoundEnd may cap both ends before the pen draws.
 */
#include "engine/effects/stroke.h"

#include <algorithm>
#include <cmath>

#include "engine/effects/emitter.h"
#include "engine/objects/clock.h"

namespace {
using Path = std::vector<RibbonPoint>;

// The path with more points: wherever the stroke's widths and colours have a value of their own.
void Divide(Path& path, std::span<const Vec2> pixels, const Stroke& stroke) {
  float whole = 0;
  for (std::size_t i = 1; i < pixels.size(); ++i) whole += (pixels[i] - pixels[i - 1]).Length();
  // Three widths and two colours make 2 pieces, so a straight path of 100 pixels gets an extra
  // point at 50.
  const auto pieces = float(std::max({stroke.widths.size(), stroke.colors.size(), std::size_t(2)}) - 1);
  const auto add = [&](Vec2 at, float part) {
    path.push_back({at, Along(stroke.widths, part, 0), Along(stroke.colors, part)});
  };
  float passed = 0;
  add(pixels[0], 0);
  for (std::size_t i = 1; i < pixels.size() && whole > 0; ++i) {
    const float length = (pixels[i] - pixels[i - 1]).Length(), from = passed / whole, to = (passed + length) / whole;
    // The .001 on both sides keeps a division that falls on a corner from being added twice. A
    // segment without length has no turn here, so nothing is divided by zero.
    for (float next = std::floor(from * pieces + 1.001f); next < to * pieces - .001f; ++next) {
      const float share = (next / pieces - from) / (to - from);
      add(pixels[i - 1] + (pixels[i] - pixels[i - 1]) * share, next / pieces);
    }
    add(pixels[i], std::min(1.f, to));
    passed += length;
  }
}

// Half a disc beyond the last point; that of a soft stroke fades outwards as its edges do.
void RoundEnd(Path& path, float soft) {
  const RibbonPoint end = path.back();
  const Vec2 way = (end.at - path[path.size() - 2].at).Normal();
  // At width 10 and soft 2 this is .2: the tip, 5 pixels out with width 0, is faded by .8.
  const float fading = end.width > 0 ? std::min(1.f, soft / end.width) : 0;
  for (float degrees : {20.f, 40.f, 60.f, 75.f, 90.f}) {
    const Vec2 corner = Vec2{1, 0}.Turned(degrees);
    const Color color = end.color.Faded(1 - fading * corner.y);
    path.push_back({end.at + way * (corner.y * end.width / 2), corner.x * end.width, color});
  }
}
}  // namespace

void DrawStrokes(Pen& pen, const std::vector<Stroke>& strokes, std::span<const Vec2> pixels, const Place& place) {
  if (pixels.size() < 2 || place.tint.a <= 0) return;
  static auto& path = *new Path;  // kept for its memory
  const float scale = std::abs(place.scale.x);
  for (const Stroke& stroke : strokes) {
    path.clear();
    Divide(path, pixels, stroke);
    if (path.size() < 2) return;
    // This comes before the round ends, which measure widths against positions in pixels.
    for (RibbonPoint& point : path) {
      point.width *= scale;
      point.color = point.color * place.tint;
    }
    if (stroke.round) {
      RoundEnd(path, stroke.soft * scale);
      // RoundEnd works on the last point, so the path is turned for its start and then turned
      // back.
      std::reverse(path.begin(), path.end());
      RoundEnd(path, stroke.soft * scale);
      std::reverse(path.begin(), path.end());
    }
    if (stroke.sprite.empty()) {
      pen.DrawRibbon(path, std::max(1.f, stroke.soft * scale));
      continue;
    }
    const Sprite& sprite = FindSprite(stroke.sprite);
    const float length = stroke.length > 0 ? stroke.length : sprite.size.x;
    // Roll 50 and length 40 at 101 s give 5050 mod 40 = 10.
    const double shift = std::fmod(Time::now * double(stroke.roll), double(length));
    pen.DrawRibbon(path, sprite, length * scale, float(shift) * scale);
  }
}

std::vector<std::string> SpritesOfStrokes(const std::vector<Stroke>& strokes) {
  std::vector<std::string> names;
  for (const Stroke& stroke : strokes) names.push_back(stroke.sprite);
  return names;
}
