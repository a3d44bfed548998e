#include "engine/draw/ribbon.h"

#include <algorithm>

namespace {
// Times half the width; sharper corners are cut. A glow would grow thorns there.
constexpr float kLongestCorner = 2.5f, kLongestSoftCorner = 1.15f;

// From a point of the path to its left edge, for a band of half width 1.
Vec2 SideAt(std::span<const RibbonPoint> path, std::size_t index, float longest = kLongestCorner) {
  const Vec2 in = index > 0 ? (path[index].at - path[index - 1].at).Normal() : Vec2{};
  const Vec2 out = index + 1 < path.size() ? (path[index + 1].at - path[index].at).Normal() : Vec2{};
  const Vec2 way = (in + out).Normal(), any = out == Vec2{} ? in : out;
  if (way == Vec2{}) return {-any.y, any.x};  // it turns back on itself
  const float longer = 1 / std::max(way.Dot(any), 1 / longest);
  return Vec2{-way.y, way.x} * longer;
}

void AddQuad(std::vector<int>& triangles, int a, int b, int c, int d) {
  for (int corner : {a, b, c, a, c, d}) triangles.push_back(corner);
}
}  // namespace

// Four rows of corners: clear, full, full, clear.
void AddRibbon(RibbonMesh& mesh, std::span<const RibbonPoint> path, float soft) {
  for (std::size_t i = 0; i < path.size(); ++i) {
    const RibbonPoint& point = path[i];
    const Vec2 side = SideAt(path, i, soft > point.width / 4 ? kLongestSoftCorner : kLongestCorner);
    const float half = point.width / 2, fade = std::min(soft, point.width * .8f) / 2;
    const int first = int(mesh.vertices.size());
    for (float row : {half + fade, half - fade, fade - half, -half - fade}) {
      const bool isEdge = std::abs(row) > half - fade;
      mesh.vertices.push_back({point.at + side * row, isEdge ? point.color.Faded(0) : point.color, {}});
    }
    if (i == 0) continue;
    for (int row = 0; row < 3; ++row)
      AddQuad(mesh.triangles, first - 4 + row, first + row, first + row + 1, first - 3 + row);
  }
}

// Cut wherever a picture ends, because textures can't be repeated by their coordinates.
void AddRibbon(RibbonMesh& mesh, std::span<const RibbonPoint> path, const RibbonPicture& picture) {
  float along = -picture.shift / picture.length;  // counted in pictures
  for (std::size_t i = 1; i < path.size(); ++i) {
    const RibbonPoint &from = path[i - 1], &to = path[i];
    const Vec2 fromSide = SideAt(path, i - 1) * (from.width / 2), toSide = SideAt(path, i) * (to.width / 2);
    const float length = (to.at - from.at).Length() / picture.length;
    if (length <= 0) continue;
    for (float start = along, end; start < along + length; start = end) {
      const float whole = std::floor(start + 1e-4f);
      end = std::min(whole + 1, along + length);
      for (float cut : {start, end}) {
        const float share = (cut - along) / length, u = std::clamp(cut - whole, 0.f, 1.f);
        const Vec2 middle = from.at + (to.at - from.at) * share, side = fromSide + (toSide - fromSide) * share;
        const Color color = from.color.Mixed(to.color, share);
        const float x = picture.left + (picture.right - picture.left) * u;
        mesh.vertices.push_back({middle + side, color, {x, 1}});
        mesh.vertices.push_back({middle - side, color, {x, 0}});
      }
      const int last = int(mesh.vertices.size());
      AddQuad(mesh.triangles, last - 4, last - 2, last - 1, last - 3);
    }
    along += length;
  }
}
