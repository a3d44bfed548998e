#include "engine/draw/soft_frame.h"

#include <SDL_surface.h>
#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/random.h"
#include "engine/draw/soft_paper.h"

namespace {
constexpr int kWidth = 200, kHeight = 150;

struct SoftScreen {
  SoftFrame frame;
  std::vector<std::uint32_t> pixels = std::vector<std::uint32_t>(kWidth * kHeight);
  int changed = 0;  // pixels of the last frame

  void Draw(const std::vector<SoftOrder>& orders) {
    frame.Begin(kWidth, kHeight, {.1f, .2f, .3f});
    for (const SoftOrder& order : orders) frame.Add(order);
    changed = 0;
    for (const SoftBox& box : frame.Paint({{0, 0, kWidth, kHeight}, pixels.data(), kWidth}))
      changed += (box.right - box.left) * (box.bottom - box.top);
  }
};

SoftOrder Stamp(const std::shared_ptr<const SoftPicture>& picture, int left, int top) {
  const SoftMapping mapping{.start = {.5f - float(left), .5f - float(top)},
                            .partEnd = {float(picture->width), float(picture->height)}};
  return {.box = {left, top, left + picture->width, top + picture->height}, .picture = picture, .mapping = mapping};
}
}  // namespace

TEST(SoftFrame, PaintsOnlyWhatMovesAndLeavesNoTraceOfIt) {
  Random dice(3);
  const auto ground = std::make_shared<SoftPicture>(kWidth, kHeight, std::vector(kWidth * kHeight, 0xff204060u));
  const auto ghost = std::make_shared<SoftPicture>(20, 30, std::vector(600, 0x80ff8000u));
  std::vector<SoftOrder> orders{Stamp(ground, 0, 0)};
  for (int i = 0; i < 6; ++i) orders.push_back(Stamp(ghost, i * 30, i * 20));

  SoftScreen screen;
  screen.Draw(orders);
  EXPECT_EQ(screen.changed, kWidth * kHeight);
  for (int round = 0; round < 30; ++round) {
    const auto moved = std::size_t(dice.Range(1, 6));
    orders[moved] = Stamp(ghost, int(dice.Range(-10, kWidth)), int(dice.Range(-10, kHeight)));
    screen.Draw(orders);
    EXPECT_LT(screen.changed, kWidth * kHeight / 2);
    SoftScreen anew;
    anew.Draw(orders);
    ASSERT_EQ(screen.pixels, anew.pixels) << "round " << round;
  }
  screen.Draw(orders);
  EXPECT_EQ(screen.changed, 0);
}

TEST(SoftPaper, PartsThatMeetLeaveNoGapHoweverFarDown) {
  constexpr int kLong = 2400, kHigh = 10;
  constexpr float kUnit = 1.5f;
  SoftPaper paper(20, kLong);
  const auto white = paper.NewTexture(60, 60, std::vector(60 * 60, 0xffffffffu));
  for (const float middle : {100.f, 1207.f, 2333.f}) {
    const Place place{.at = {10, middle}, .scale = {kUnit, kUnit}};
    paper.Begin({0, 0, 20, kLong}, {0, 0, 0, 1});
    for (int top = 0; top < kLong; top += kHigh) {
      const SDL_Rect part{20, 20, 20, 2 + top / kHigh % 20};
      paper.Copy(*white, {place, {-7, (middle - float(top + kHigh)) / kUnit}, {14, kHigh / kUnit}}, &part);
    }
    paper.Finish();
    const auto picture = paper.Picture();
    for (int row = 0; row < kLong; ++row) {
      const auto* pixels = static_cast<const std::uint32_t*>(picture->pixels) + row * picture->pitch / 4;
      ASSERT_EQ(pixels[10] | 0x010101, 0xffffffffu) << "row " << row << ", from " << middle;
    }
  }
}

TEST(SoftPaper, ABoxAsWideAsTheScreenLeavesNoLineFree) {
  for (const int width : {399, 400, 401}) {
    SoftPaper paper(width, 10);
    paper.Begin({0, 0, width, 10}, {0, 0, 0, 1});
    paper.Fill(SDL_FRect{.00002f, 0, std::nextafter(float(width), 0.f) - .00002f, 10}, {1, 1, 1, 1});
    paper.Finish();
    const auto* pixels = static_cast<const std::uint32_t*>(paper.Picture()->pixels);
    EXPECT_EQ(pixels[0] | 0xff000000, 0xffffffffu) << width;
    EXPECT_EQ(pixels[width - 1] | 0xff000000, 0xffffffffu) << width;
  }
}
