#include "engine/draw/soft_fill.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {
// One pixel's channels on their way from one colour to another: multiplied by its alpha, 0 to 255.
using Light = float __attribute__((vector_size(16)));

// Rounding may never lift a colour above its alpha, or white would overflow to black.
constexpr Light kHalf{.5f, .5f, .5f, .51f};

Light ToLight(Color color) {
  const auto part = [](float share) { return std::clamp(share, 0.f, 1.f); };
  const float alpha = part(color.a) * 255;
  return Light{part(color.b), part(color.g), part(color.r), 1} * alpha;
}

Channels ToChannels(Light one, Light other) {
  using Whole = std::int32_t __attribute__((vector_size(16)));
  const auto first = __builtin_convertvector(one + kHalf, Whole);
  const auto second = __builtin_convertvector(other + kHalf, Whole);
  return __builtin_convertvector(__builtin_shufflevector(first, second, 0, 1, 2, 3, 4, 5, 6, 7), Channels);
}

void FillRow(std::uint32_t* pixels, int count, Light color, Light change) {
  const Light ofPair = change + change;
  Light next = color + change;
  for (; count > 1; count -= 2, pixels += 2, color += ofPair, next += ofPair)
    PutPairOver(pixels, ToChannels(color, next));
  if (count > 0) PutOver(*pixels, ToChannels(color, color));
}

void FillRow(std::uint32_t* pixels, int count, Light color, Light change, const SoftPicture& picture, Light at,
             Light step) {
  for (; count > 0; --count, ++pixels, color += change, at += step) {
    const Channels shares = ToChannels(color, color);
    const Channels seen = ColorIn(picture, at[0], at[1]) * (shares + (shares >> 7)) >> 8;
    PutOver(*pixels, seen);
  }
}

struct Corner {
  double x, y;
  Light color, texture;  // of the texture its pixel, right and down
};

// Two triangles that share a side get the same points of it: there is neither a gap nor a seam.
struct Side {
  Side(const Corner& upper, const Corner& lower)
      : upper(upper),
        slope((lower.x - upper.x) / (lower.y - upper.y)),
        change((lower.color - upper.color) / float(lower.y - upper.y)),
        step((lower.texture - upper.texture) / float(lower.y - upper.y)) {}
  Corner At(double y) const {
    const auto down = float(y - upper.y);
    return {upper.x + (y - upper.y) * slope, y, upper.color + down * change, upper.texture + down * step};
  }

  const Corner& upper;
  const double slope;
  const Light change, step;
};

// The first pixel whose middle does not lie before a place.
int FirstBehind(double place, int low, int high) { return FirstFrom(place - .5, low, high); }

void FillTriangle(std::array<Corner, 3> corners, const SoftPicture* picture, const SoftArea& area) {
  std::ranges::sort(corners, {}, &Corner::y);
  const auto& [top, middle, bottom] = corners;
  const int from = FirstBehind(top.y, area.top, area.bottom), to = FirstBehind(bottom.y, area.top, area.bottom);
  if (from >= to) return;

  const Side whole(top, bottom), upper(top, middle), lower(middle, bottom);
  const Corner opposite = whole.At(middle.y);
  const double width = middle.x - opposite.x;
  constexpr double kHair = 1. / 16;  // narrower ones have no room for a change
  const float share = std::abs(width) > kHair ? 1 / float(width) : 0;
  const Light change = (middle.color - opposite.color) * share, step = (middle.texture - opposite.texture) * share;
  for (int row = from; row < to; ++row) {
    const Corner edge = whole.At(row + .5);
    const double other = (edge.y < middle.y ? upper : lower).At(edge.y).x;
    const int left = FirstBehind(std::min(edge.x, other), area.left, area.right);
    const int right = FirstBehind(std::max(edge.x, other), area.left, area.right);
    if (left >= right) continue;
    const auto along = float(left + .5 - edge.x);
    const Light color = edge.color + along * change;
    if (picture)
      FillRow(area.At(left, row), right - left, color, change, *picture, edge.texture + along * step, step);
    else
      FillRow(area.At(left, row), right - left, color, change);
  }
}

void FillMesh(const RibbonMesh& mesh, const SoftPicture* picture, const SoftArea& area) {
  const Vec2 size = picture ? Vec2{float(picture->width), float(picture->height)} : Vec2{};
  const auto corner = [&](std::size_t index) {
    const RibbonVertex& vertex = mesh.vertices[std::size_t(mesh.triangles[index])];
    const Light texture{vertex.texture.x * size.x, vertex.texture.y * size.y};
    return Corner{double(vertex.at.x), double(vertex.at.y), ToLight(vertex.color), texture};
  };
  for (std::size_t first = 0; first + 2 < mesh.triangles.size(); first += 3)
    FillTriangle({corner(first), corner(first + 1), corner(first + 2)}, picture, area);
}
}  // namespace

void SoftFill(const RibbonMesh& mesh, const SoftArea& area) { FillMesh(mesh, nullptr, area); }
void SoftFill(const RibbonMesh& mesh, const SoftPicture& picture, const SoftArea& area) {
  FillMesh(mesh, &picture, area);
}

void SoftFill(const SoftArea& area, Color color) {
  const Channels colors = ToChannels(ToLight(color), ToLight(color));
  for (int row = area.top; row < area.bottom; ++row) {
    std::uint32_t* pixel = area.At(area.left, row);
    int count = area.right - area.left;
    for (; count > 1; count -= 2, pixel += 2) PutPairOver(pixel, colors);
    if (count > 0) PutOver(*pixel, colors);
  }
}
