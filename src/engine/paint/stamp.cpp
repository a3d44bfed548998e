#include "engine/paint/stamp.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <span>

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

// How a row or a column of pixels takes from those of the picture that it lies on.
class Shares {
public:
  Shares(int first, int end, int length, int grid, const std::function<float(float)>& onPicture) : starts{0} {
    for (int at = first; at < end; ++at) {
      const std::size_t start = parts.size();
      for (int sample = 0; sample < grid; ++sample) {
        const float place = onPicture(float(at) + (float(sample) + .5f) / float(grid)) - .5f;
        const float lower = std::floor(place), upperShare = place - lower;
        Add(start, int(lower), (1 - upperShare) / float(grid), length);
        Add(start, int(lower) + 1, upperShare / float(grid), length);
      }
      starts.push_back(parts.size());
    }
  }
  struct Part {
    int from;
    float share;
  };
  std::span<const Part> Of(int index) const {
    return std::span(parts).subspan(starts[std::size_t(index)],
                                    starts[std::size_t(index) + 1] - starts[std::size_t(index)]);
  }

private:
  std::vector<Part> parts;
  std::vector<std::size_t> starts;

  void Add(std::size_t start, int from, float share, int length) {
    if (from < 0 || from >= length || share <= 0) return;
    for (std::size_t i = start; i < parts.size(); ++i)
      if (parts[i].from == from) return void(parts[i].share += share);
    parts.push_back({from, share});
  }
};

struct StampBox {
  int left, top, right, bottom;
};

// Of one that isn't turned each row and each column can be smoothed by itself: that takes a fifth of the time.
template <class Put>
void StampUpright(const Picture& picture, const Placement& place, const StampBox& box, int grid, const Put& put) {
  const auto onPicture = [&](float middle, int length, float direction) {
    return [=, half = float(length) / 2, scale = place.scale](float at) {
      return (at - middle) / scale * direction + half;
    };
  };
  const Shares columns(box.left, box.right, picture.Width(), grid,
                       onPicture(place.middle.x, picture.Width(), place.isFlipped ? -1 : 1));
  const Shares rows(box.top, box.bottom, picture.Height(), grid, onPicture(place.middle.y, picture.Height(), 1));
  std::vector<Pixel> row(std::size_t(picture.Width()));
  for (int y = box.top; y < box.bottom; ++y) {
    const auto parts = rows.Of(y - box.top);
    if (parts.empty()) continue;
    std::ranges::fill(row, Pixel{});
    for (const auto [from, share] : parts) {
      const Pixel* const source = &picture.At(0, from);
      for (std::size_t i = 0; i < row.size(); ++i) row[i] = row[i] + source[i] * share;
    }
    for (int x = box.left; x < box.right; ++x) {
      Pixel sum;
      for (const auto [from, share] : columns.Of(x - box.left)) sum = sum + row[std::size_t(from)] * share;
      put(x, y, sum);
    }
  }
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
  const Recolorer recolor(colors);
  const bool isRecolored = !colors.IsNone();
  const auto put = [&](int x, int y, const Pixel& color) {
    if (color.a > 0) below.At(x, y) = (isRecolored ? recolor(color) : color).Over(below.At(x, y));
  };
  if (place.turn == 0) return StampUpright(picture, place, {left, top, right, bottom}, grid, put);
  const float share = 1 / float(grid * grid), mirror = place.isFlipped ? -1 : 1;
  for (int y = top; y < bottom; ++y)
    for (int x = left; x < right; ++x) {
      Pixel sum;
      for (int sample = 0; sample < grid * grid; ++sample) {
        const float u = (float(x) + (float(sample % grid) + .5f) / float(grid) - place.middle.x) / place.scale;
        const float v = (float(y) + (float(sample / grid) + .5f) / float(grid) - place.middle.y) / place.scale;
        sum = sum + Smoothed(picture, (u * cosine + v * sine) * mirror + half.x, v * cosine - u * sine + half.y);
      }
      put(x, y, sum * share);
    }
}
