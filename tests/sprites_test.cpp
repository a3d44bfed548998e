#include "engine/paint/sprites.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"

namespace {
class Sprites : public testing::Test {
protected:
  void SetUp() override {
    SetLogListener([this](LogKind kind, const std::string& line) {
      if (kind == LogKind::ERROR) errors.push_back(line);
    });
  }
  void TearDown() override { SetLogListener(nullptr); }

  std::vector<std::string> errors;
};

TEST_F(Sprites, EveryRecipePaintsWithoutAnError) {
  const std::vector<std::string> names = AllSpriteNames();
  EXPECT_GT(names.size(), 200u);
  for (const std::string& name : names) {
    const SpritePicture picture = PaintSprite(FindSprite(name));
    std::uint32_t seen = 0;
    for (const std::uint32_t pixel : picture.pixels) seen |= pixel >> 24;
    EXPECT_GT(seen, 0u) << name << " is empty";
  }
  EXPECT_EQ(errors, std::vector<std::string>());
}
}  // namespace
