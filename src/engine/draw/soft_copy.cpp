#include "engine/draw/soft_copy.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {
constexpr int kFraction = 16;  // bits of a picture's coordinate that lie between two of its pixels

// Two neighbours with four channels each: they are worked on together.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Channels = std::uint16_t __attribute__((vector_size(16)));

Channels Load(const std::uint32_t* pixels) {
  Bytes bytes;
  std::memcpy(&bytes, pixels, sizeof bytes);
  return __builtin_convertvector(bytes, Channels);
}
Channels All(int value) { return Channels{} + std::uint16_t(value); }

// The picture between four of its pixels; the first four channels count.
Channels Between(const std::uint32_t* upper, const std::uint32_t* lower, int right256, int down256) {
  const Channels both = (Load(upper) * All(256 - down256) + Load(lower) * All(down256)) >> 8;
  const auto left = std::uint16_t(256 - right256), right = std::uint16_t(right256);
  const Channels shares = both * Channels{left, left, left, left, right, right, right, right};
  return (shares + __builtin_shufflevector(shares, shares, 4, 5, 6, 7, 0, 1, 2, 3)) >> 8;
}

void PutOver(std::uint32_t& pixel, Channels color) {
  const std::uint32_t both[] = {pixel, 0};
  const Bytes mixed = __builtin_convertvector(color + (Load(both) * All(256 - color[3]) >> 8), Bytes);
  std::memcpy(&pixel, &mixed, sizeof pixel);
}

Channels ToChannels(Color tint) {
  const auto part = [](float share) { return std::uint16_t(std::clamp(share, 0.f, 1.f) * 256 + .5f); };
  return {part(tint.b * tint.a), part(tint.g * tint.a), part(tint.r * tint.a), part(tint.a)};
}

// The pixels of a row whose points lie in [low, high).
struct Span {
  int from, to;
  void Keep(double start, double step, double low, double high) {
    if (std::abs(step) < 1e-9) {
      if (start < low || start >= high) to = from;
      return;
    }
    const double first = ((step > 0 ? low : high) - start) / step, last = ((step > 0 ? high : low) - start) / step;
    from = std::max(from, int(std::clamp(std::ceil(first), -1e9, 1e9)));
    to = std::min(to, int(std::clamp(std::ceil(last), -1e9, 1e9)));
  }
};

void FillTriangle(const RibbonVertex& a, const RibbonVertex& b, const RibbonVertex& c, const SoftArea& area) {
  const Vec2 toB = b.at - a.at, toC = c.at - a.at;
  const double size = double(toB.x) * toC.y - double(toB.y) * toC.x;
  if (!(std::abs(size) > 1e-3)) return;
  Span rows{area.top, area.bottom};
  rows.Keep(.5, 1, std::min({a.at.y, b.at.y, c.at.y}), std::max({a.at.y, b.at.y, c.at.y}));
  const double stepB = toC.y / size, stepC = -toB.y / size;
  for (int y = rows.from; y < rows.to; ++y) {
    // The shares of b and c in the row's first pixel; inside the triangle no corner's share is below 0.
    const double right = .5 - a.at.x, down = y + .5 - a.at.y;
    const double firstB = (right * toC.y - down * toC.x) / size, firstC = (down * toB.x - right * toB.y) / size;
    Span span{area.left, area.right};
    span.Keep(firstB, stepB, 0, 2);
    span.Keep(firstC, stepC, 0, 2);
    span.Keep(firstB + firstC, stepB + stepC, -1, 1);
    for (int x = span.from; x < span.to; ++x) {
      const float ofB = float(firstB + stepB * x), ofC = float(firstC + stepC * x);
      const auto mixed = [&](float Color::* part) {
        return a.color.*part * (1 - ofB - ofC) + b.color.*part * ofB + c.color.*part * ofC;
      };
      const Color color{mixed(&Color::r), mixed(&Color::g), mixed(&Color::b), mixed(&Color::a)};
      PutOver(area.pixels[y * area.pitch + x], ToChannels(color) * All(255) >> 8);
    }
  }
}
}  // namespace

void SoftFill(const RibbonMesh& mesh, const SoftArea& area) {
  const auto corner = [&](std::size_t index) { return mesh.vertices[std::size_t(mesh.triangles[index])]; };
  for (std::size_t first = 0; first + 2 < mesh.triangles.size(); first += 3)
    FillTriangle(corner(first), corner(first + 1), corner(first + 2), area);
}

SoftPicture::SoftPicture(int width, int height, const std::vector<std::uint32_t>& colors)
    : stride(width + 2), filledFrom{float(width), float(height)} {
  pixels.reserve(std::size_t(stride) * std::size_t(height + 2));
  for (int y = -1; y <= height; ++y)
    for (int x = -1; x <= width; ++x) {
      const int column = std::clamp(x, 0, width - 1), row = std::clamp(y, 0, height - 1);
      const std::uint32_t color = colors[std::size_t(row * width + column)], alpha = color >> 24;
      const auto channel = [&](int shift) { return (color >> shift & 255) * alpha / 255 << shift; };
      pixels.push_back(alpha << 24 | channel(16) | channel(8) | channel(0));
      if (alpha == 0) continue;
      filledFrom = {std::min(filledFrom.x, float(column - 1)), std::min(filledFrom.y, float(row - 1))};
      filledTo = {std::max(filledTo.x, float(column + 2)), std::max(filledTo.y, float(row + 2))};
    }
}

void SoftCopy(const SoftPicture& picture, const SoftMapping& mapping, const SoftArea& area, Color color) {
  const Channels tint = ToChannels(color);
  const bool isTinted = color != Color();
  const Vec2 low{std::max(mapping.partStart.x, picture.filledFrom.x),
                 std::max(mapping.partStart.y, picture.filledFrom.y)};
  const Vec2 high{std::min(mapping.partEnd.x, picture.filledTo.x), std::min(mapping.partEnd.y, picture.filledTo.y)};
  const auto fixed = [](double value) { return int(std::lround(value * (1 << kFraction))); };
  const int stepX = fixed(double(mapping.right.x)), stepY = fixed(double(mapping.right.y));
  for (int row = area.top; row < area.bottom; ++row) {
    const double x = double(mapping.start.x) + double(mapping.down.x) * row;
    const double y = double(mapping.start.y) + double(mapping.down.y) * row;
    Span span{area.left, area.right};
    span.Keep(x, double(mapping.right.x), double(low.x), double(high.x));
    span.Keep(y, double(mapping.right.y), double(low.y), double(high.y));
    // Pixels have their colour in their middle, and the picture's first one lies behind its border.
    constexpr double kShift = .5;
    int atX = fixed(x + double(mapping.right.x) * span.from + kShift);
    int atY = fixed(y + double(mapping.right.y) * span.from + kShift);
    std::uint32_t* onto = area.pixels + std::ptrdiff_t(row) * area.pitch;
    for (int column = span.from; column < span.to; ++column, atX += stepX, atY += stepY) {
      const std::uint32_t* upper =
          &picture.pixels[std::size_t((atY >> kFraction) * picture.stride + (atX >> kFraction))];
      const std::uint32_t* lower = upper + picture.stride;
      if (!(upper[0] | upper[1] | lower[0] | lower[1])) continue;
      const Channels pixel = Between(upper, lower, atX >> (kFraction - 8) & 255, atY >> (kFraction - 8) & 255);
      PutOver(onto[column], isTinted ? pixel * tint >> 8 : pixel);
    }
  }
}
