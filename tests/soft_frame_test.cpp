#include "engine/draw/soft_frame.h"

#include <gtest/gtest.h>

#include "engine/base/random.h"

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
