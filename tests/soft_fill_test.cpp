#include "engine/draw/soft_fill.h"

#include <gtest/gtest.h>

#include "engine/base/random.h"

namespace {
constexpr int kSide = 60;

struct SoftCanvas {
  std::vector<std::uint32_t> pixels = std::vector<std::uint32_t>(kSide * kSide, 0xff000000);
  SoftArea area{{0, 0, kSide, kSide}, pixels.data(), kSide};
};
}  // namespace

TEST(SoftFill, TrianglesThatShareASideLeaveNeitherGapNorSeam) {
  Random dice(4);
  for (int round = 0; round < 50; ++round) {
    RibbonMesh fan;
    const Vec2 middle{dice.Range(0, kSide), dice.Range(0, kSide)};
    fan.vertices.push_back({middle, {1, 1, 1, .5f}, {}});
    constexpr int kBlades = 11;
    for (int i = 0; i < kBlades; ++i) {
      const Vec2 outside =
          middle + Vec2{dice.Range(120, 200), 0}.Turned((float(i) + dice.Unit() * .9f) * 360 / kBlades);
      fan.vertices.push_back({outside, {1, 1, 1, .5f}, {}});
      for (int corner : {0, i + 1, (i + 1) % kBlades + 1}) fan.triangles.push_back(corner);
    }
    SoftCanvas canvas;
    SoftFill(fan, canvas.area);
    for (const std::uint32_t pixel : canvas.pixels) ASSERT_EQ(pixel, 0xff808080) << "round " << round;
  }
}

TEST(SoftFill, WhiteNeverOverflowsToBlack) {
  RibbonMesh mesh;
  mesh.vertices = {
      {{-3, -2}, {1, 1, 1, 1}, {}}, {{2.3f * kSide, 1}, {1, 1, 1, 0}, {}}, {{-5, 2.1f * kSide}, {1, 1, 1, 1}, {}}};
  mesh.triangles = {0, 1, 2};
  SoftCanvas canvas;
  std::ranges::fill(canvas.pixels, 0xffffffff);
  SoftFill(mesh, canvas.area);
  for (const std::uint32_t pixel : canvas.pixels) ASSERT_EQ(pixel | 0x010101, 0xffffffff);
}
