#include "engine/paint/stamp.h"

#include <algorithm>
#include <cmath>

namespace {
class Recolorer {
public:
  explicit Recolorer(const Recoloring& colors) : colors(colors) {
    const float cosine = std::cos(colors.hue * kRadians), sine = std::sin(colors.hue * kRadians);
    const float gray = (1 - cosine) / 3, side = sine / std::sqrt(3.f);
    own = cosine + gray, next = gray - side, last = gray + side;
  }

  Pixel operator()(Pixel pixel) const {
    if (pixel.a <= 0) return pixel;
    float r = pixel.r / pixel.a, g = pixel.g / pixel.a, b = pixel.b / pixel.a;
    if (const float turned = colors.keepsSkin ? ShareOfCloth(r, g, b) : 1; colors.hue != 0 && turned > 0) {
      // turns the colour about the gray axis
      const float red = r * own + g * next + b * last, green = r * last + g * own + b * next;
      const float blue = r * next + g * last + b * own;
      r += (Share(red) - r) * turned, g += (Share(green) - g) * turned, b += (Share(blue) - b) * turned;
    }
    const float gray = .3f * r + .59f * g + .11f * b;
    const auto finished = [&](float value, float tint) {
      return Share((gray + (value - gray) * colors.saturation) * colors.brightness * tint) * pixel.a;
    };
    return {finished(r, colors.tint.r), finished(g, colors.tint.g), finished(b, colors.tint.b), pixel.a};
  }

private:
  const Recoloring& colors;
  float own, next, last;  // how much of each basic colour goes into which

  static float Share(float value) { return std::clamp(value, 0.f, 1.f); }
  // Around faces glyphs have violet or blue. Skin, eyes and mouths are all shades of brown.
  static float ShareOfCloth(float r, float g, float b) {
    return Share(((b - g) / std::max({r, g, b, .01f}) - .05f) / .45f);
  }
};

Pixel Smoothed(const Picture& picture, float x, float y) {  // between the four nearest pixels
  const float left = std::floor(x - .5f), top = std::floor(y - .5f), across = x - .5f - left, down = y - .5f - top;
  const int i = int(left), j = int(top);
  if (i < -1 || j < -1 || i >= picture.Width() || j >= picture.Height()) return {};
  const Pixel upper = picture.Get(i, j) * (1 - across) + picture.Get(i + 1, j) * across;
  const Pixel lower = picture.Get(i, j + 1) * (1 - across) + picture.Get(i + 1, j + 1) * across;
  return upper * (1 - down) + lower * down;
}
}  // namespace

void Stamp(Picture& below, const Picture& picture, const Placement& place, const Recoloring& colors) {
  if (place.scale <= 0) return;
  const float cosine = std::cos(place.turn * kRadians), sine = std::sin(place.turn * kRadians);
  const Vec2 half{float(picture.Width()) / 2, float(picture.Height()) / 2};
  const Vec2 reach{(std::fabs(cosine) * half.x + std::fabs(sine) * half.y) * place.scale + 1,
                   (std::fabs(sine) * half.x + std::fabs(cosine) * half.y) * place.scale + 1};
  const int left = std::max(0, int(place.middle.x - reach.x)), top = std::max(0, int(place.middle.y - reach.y));
  const int right = std::min(below.Width(), int(place.middle.x + reach.x) + 1);
  const int bottom = std::min(below.Height(), int(place.middle.y + reach.y) + 1);

  const int grid = std::clamp(int(std::ceil(1 / place.scale)), 1, 5) + 1;  // samples a pixel, each way
  const float share = 1 / float(grid * grid), mirror = place.isFlipped ? -1 : 1;
  const Recolorer recolor(colors);
  const bool isRecolored = !colors.IsNone();
  for (int y = top; y < bottom; ++y)
    for (int x = left; x < right; ++x) {
      Pixel sum;
      for (int sample = 0; sample < grid * grid; ++sample) {
        const float u = (float(x) + (float(sample % grid) + .5f) / float(grid) - place.middle.x) / place.scale;
        const float v = (float(y) + (float(sample / grid) + .5f) / float(grid) - place.middle.y) / place.scale;
        sum = sum + Smoothed(picture, (u * cosine + v * sine) * mirror + half.x, v * cosine - u * sine + half.y);
      }
      if (sum.a <= 0) continue;
      sum = sum * share;
      below.At(x, y) = (isRecolored ? recolor(sum) : sum).Over(below.At(x, y));
    }
}
