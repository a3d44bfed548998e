#include "engine/paint/picture.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr float kFar = 1e9f;

// Squared distances along one line of samples: the lower envelope of a parabola on each of them.
class DistanceLine {
public:
  explicit DistanceLine(int longest)
      : samples(std::size_t(longest)), lowest(std::size_t(longest)), until(std::size_t(longest) + 1) {}

  void Transform(float* values, int count, int step) {
    for (int i = 0; i < count; ++i) samples[std::size_t(i)] = values[i * step];
    std::size_t last = 0;
    lowest[0] = 0;
    until[0] = -kFar, until[1] = kFar;
    for (int i = 1; i < count; ++i) {
      float crossing = Crossing(i, lowest[last]);
      while (crossing <= until[last]) crossing = Crossing(i, lowest[--last]);
      lowest[++last] = i;
      until[last] = crossing, until[last + 1] = kFar;
    }
    for (std::size_t i = 0, at = 0; i < std::size_t(count); ++i) {
      while (until[at + 1] < float(i)) ++at;
      const float away = float(i) - float(lowest[at]);
      values[std::ptrdiff_t(i) * step] = away * away + samples[std::size_t(lowest[at])];
    }
  }

private:
  std::vector<float> samples;
  std::vector<int> lowest;   // the parabolas of the envelope
  std::vector<float> until;  // where each of them begins to be the lowest

  float Crossing(int i, int k) const {
    const float rise = samples[std::size_t(i)] + float(i * i) - samples[std::size_t(k)] - float(k * k);
    return rise / float(2 * (i - k));
  }
};

void BoxBlur(const std::vector<float>& from, std::vector<float>& to, int lines, int length, int nextLine, int step,
             int radius) {
  const float share = 1 / float(2 * radius + 1);
  for (int line = 0; line < lines; ++line) {
    const float* source = from.data() + std::ptrdiff_t(line) * nextLine;
    float* target = to.data() + std::ptrdiff_t(line) * nextLine;
    float sum = 0;
    for (int i = -radius; i < length; ++i) {
      if (i + radius < length) sum += source[(i + radius) * step];
      if (i - radius - 1 >= 0) sum -= source[(i - radius - 1) * step];
      if (i >= 0) target[i * step] = sum * share;
    }
  }
}
}  // namespace

void Picture::Add(const Picture& other, int x, int y, float alpha) {
  for (int row = std::max(0, -y); row < std::min(other.height, height - y); ++row)
    for (int column = std::max(0, -x); column < std::min(other.width, width - x); ++column) {
      const Pixel& added = other.At(column, row);
      if (added.a > 0) At(x + column, y + row) = (added * alpha).Over(At(x + column, y + row));
    }
}

void Picture::Outline(float lineWidth, Color color) {
  std::vector<float> distances(pixels.size());
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    const float missing = std::max(0.f, .5f - pixels[i].a);  // a half covered pixel is the edge itself
    distances[i] = pixels[i].a <= 0 ? kFar : missing * missing;
  }
  DistanceLine line(std::max(width, height) + 1);
  for (int x = 0; x < width; ++x) line.Transform(&distances[std::size_t(x)], height, width);
  for (int y = 0; y < height; ++y) line.Transform(&distances[std::size_t(y) * std::size_t(width)], width, 1);

  const Pixel ink = Pixel::Of(color);
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    const float cover = std::clamp(lineWidth + .5f - std::sqrt(distances[i]), 0.f, 1.f);
    if (cover > 0) pixels[i] = pixels[i].Over(ink * cover);
  }
}

void Picture::Shadow(float drop, float softness, float strength, Color color) {
  std::vector<float> cover(pixels.size()), aside(pixels.size());
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      cover[std::size_t(y) * std::size_t(width) + std::size_t(x)] = Get(x, y - int(drop)).a;
  const int radius = std::max(1, int(softness / 3));
  for (int pass = 0; pass < 3; ++pass) {  // three box blurs are nearly a gaussian one
    BoxBlur(cover, aside, height, width, width, 1, radius);
    BoxBlur(aside, cover, width, height, 1, width, radius);
  }
  const Pixel ink = Pixel::Of(color);
  for (std::size_t i = 0; i < pixels.size(); ++i) pixels[i] = pixels[i].Over(ink * (cover[i] * strength));
}

TexturePixels Picture::ToTexture() const {
  const auto byte = [](float value) { return std::uint32_t(std::clamp(value, 0.f, 1.f) * 255 + .5f); };
  TexturePixels texture(pixels.size());
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const Pixel& pixel = At(x, y);
      std::uint32_t& packed = texture[std::size_t(y) * std::size_t(width) + std::size_t(x)];
      if (pixel.a >= 1) {
        packed = 0xff000000 | byte(pixel.r) << 16 | byte(pixel.g) << 8 | byte(pixel.b);
        continue;
      }
      Pixel color = pixel;
      if (pixel.a <= 0)
        for (int near = 0; near < 9; ++near) color = color + Get(x + near % 3 - 1, y + near / 3 - 1);
      packed = byte(pixel.a) << 24;
      if (color.a > 0) packed |= byte(color.r / color.a) << 16 | byte(color.g / color.a) << 8 | byte(color.b / color.a);
    }
  return texture;
}
