#include "engine/paint/sprites.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/content_files.h"
#include "engine/base/log.h"
#include "engine/paint/fonts.h"
#include "engine/paint/shapes.h"

namespace fs = std::filesystem;

namespace {
class Sprites : public testing::Test {
protected:
  void SetUp() override {
    SetSpriteCacheFolder("");
    SetLogListener([this](LogKind kind, const std::string& line) {
      if (kind == LogKind::ERROR) errors.push_back(line);
    });
  }
  void TearDown() override { SetLogListener(nullptr); }

  std::vector<std::string> errors;
};

std::uint32_t Middle(const SpritePicture& picture) {
  return picture.pixels.at(std::size_t(picture.height / 2 * picture.width + picture.width / 2));
}
std::uint32_t MiddleOf(const std::string& name) { return Middle(PaintSprite(FindSprite(name))); }

TEST_F(Sprites, EveryRecipePaintsWithoutAnError) {
  const std::vector<std::string> names = AllSpriteNames();
  EXPECT_GT(names.size(), 200u);
  for (const std::string& name : names) {
    std::uint32_t seen = 0;
    for (const std::uint32_t pixel : PaintSprite(FindSprite(name)).pixels) seen |= pixel >> 24;
    EXPECT_GT(seen, 0u) << name << " is empty";
  }
  EXPECT_EQ(errors, std::vector<std::string>());
}

// A row of pixels may lie ever so little below a corner. It must not count as inside from there to the picture's edge.
TEST(Polygon, HasNothingInsideBesideItsCorners) {
  const Polygon cape({{-20, 30}, {20, 30}, {36, -26}, {-36, -26}}, 5);
  for (const float corner : {30.f, -26.f})
    for (const float y : {std::nextafter(corner, -100.f), corner, std::nextafter(corner, 100.f)})
      for (const float x : {-60.f, 60.f}) EXPECT_GT(cape.Distance(x, y), 0) << x << " " << y;
}

// Grounds paint their spots by rows, and the edges of their shapes pixel by pixel.
TEST(Clouds, AreTheSameByRowsAndByPlaces) {
  std::vector<float> columns;
  for (int x = 0; x < 300; ++x) columns.push_back(float(x) * .037f - 4);
  CloudRows rows(1, columns);
  Clouds clouds(1);
  for (const float y : {-1.3f, 0.f, 7.01f, 7.02f}) {
    rows.Enter(y);
    for (std::size_t i = 0; i < columns.size(); ++i)
      for (const float least : {0.f, .6f}) ASSERT_EQ(rows.At(int(i), least), clouds.At(columns[i], y, least)) << y;
  }
}

// Large ones are painted in a thread of their own.
TEST_F(Sprites, PaintedAheadAreTheSame) {
  for (const std::string name : {"land/lane", "maze/land", "ui/button"}) {
    const SpritePicture atOnce = PaintSprite(FindSprite(name));
    EXPECT_TRUE(PaintAhead({name}, 60'000));
    EXPECT_EQ(PaintSprite(FindSprite(name)).pixels, atOnce.pixels) << name;
  }
}

// What a screen paints for the next one may not be needed for hours.
TEST_F(Sprites, LeftOnDiskAreNotInTheMemoryAndComeBackTheSame) {
  const std::vector<std::string> land{"land/lane?grass=tarn"};
  const TexturePixels painted = PaintSprite(FindSprite(land[0])).pixels;
  EXPECT_TRUE(PaintAhead(land, 60'000));
  LeaveOnDisk();
  EXPECT_TRUE(PaintAhead(land, 0)) << "nothing is kept on disk, so it stays";

  const fs::path folder = fs::temp_directory_path() / "left_sprites";
  SetSpriteCacheFolder(folder);
  ForgetSpriteTextures();
  EXPECT_TRUE(PaintAhead(land, 60'000));
  LeaveOnDisk();
  EXPECT_FALSE(PaintAhead(land, 0));
  EXPECT_EQ(PaintSprite(FindSprite(land[0])).pixels, painted);
  fs::remove_all(folder);
}

TEST_F(Sprites, AnUnknownOrWrongNameIsOneErrorAndARedTile) {
  for (const char* name : {"hat/none", "none/none", "none", "", "hat/felt?colour=gold", "hat/felt?color=golden",
                           "icon/glyph?w=big", "icon/glyph?g=no emoji", "ui/button?color"}) {
    errors.clear();
    EXPECT_EQ(MiddleOf(name), 0xFFE61A33u) << name;
    MiddleOf(name);
    EXPECT_EQ(errors.size(), 1u) << name;
  }
}

TEST_F(Sprites, AreWholeAgainAfterTheWindowWasTiny) {
  SetSpriteDensity(1);  // other tests may have left another
  for (const std::string name : {"castle/keep", "deco/grass", "land/lane"}) {
    const SpritePicture before = PaintSprite(FindSprite(name));
    for (const float density : {.001f, 1.f}) {
      SetSpriteDensity(density);
      EXPECT_GT(PaintSprite(FindSprite(name)).width, 0);
    }
    EXPECT_EQ(PaintSprite(FindSprite(name)).pixels, before.pixels) << name;
  }
  EXPECT_EQ(errors, std::vector<std::string>());
}

// With recipes and a cache of their own.
class SpriteFiles : public Sprites {
protected:
  void SetUp() override {
    Sprites::SetUp();
    fs::create_directories(folder / "sprites");
    for (const char* shared : {"palette.json", "styles.json"}) fs::copy(fs::path(ContentFolder()) / shared, folder);
    SetContentFolder(folder.string());
    SetSpriteCacheFolder(cache.string());
  }
  void TearDown() override {
    SetContentFolder("");
    SetSpriteCacheFolder("");
    ReloadSprites();
    fs::remove_all(folder);
    Sprites::TearDown();
  }
  void WriteRecipes(const std::string& text) {
    std::ofstream(folder / "sprites" / "test.json") << text;
    ReloadSprites();
  }
  void WriteTile(const std::string& color) {
    WriteRecipes(R"({"tile": {"size": [8, 8], "layers": [{"fill": ")" + color + R"("}]}})");
  }

  const fs::path folder = fs::path(testing::TempDir()) / "sprites_test", cache = folder / "cache";
};

TEST_F(SpriteFiles, TakeArgumentsAlsoThroughAnotherName) {
  WriteRecipes(R"({"tile": {"takes": {"color": "#000000", "w": 8}, "size": ["$w", 8], "layers": [{"fill": "$color"}]},
                   "red": "test/tile?color=%23FF0000&w=10"})");
  EXPECT_EQ(MiddleOf("test/tile"), 0xFF000000u);
  EXPECT_EQ(MiddleOf("test/red"), 0xFFFF0000u);
  EXPECT_EQ(MiddleOf(SpriteName("test/red", {})), 0xFFFF0000u);
  Dictionary<std::string> green;
  green["color"] = "#00FF00";
  EXPECT_EQ(MiddleOf(SpriteName("test/red", green)), 0xFF00FF00u);
  EXPECT_EQ(FindSprite("test/red").size, (Vec2{10, 8}));
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(SpriteFiles, AMisspeltMemberIsNamedWithFileAndLine) {
  WriteRecipes("{\"tile\": {\n\"size\": [8, 8],\n\"layers\": [{}, {\"fil\": \"gold\"}]}}");
  FindSprite("test/tile");
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_NE(errors[0].find("content/sprites/test.json:3: tile.layers.1.fil "), std::string::npos) << errors[0];
}

TEST_F(SpriteFiles, ARecipeThatLeadsToItselfIsAnError) {
  WriteRecipes(R"({"in": {"size": [8, 8], "layers": [{"sprite": "test/in"}]}, "on": "test/off", "off": "test/on"})");
  MiddleOf("test/in"), MiddleOf("test/on");
  EXPECT_EQ(errors.size(), 2u);
}

TEST_F(SpriteFiles, AChangedRecipeIsPaintedAnew) {
  WriteTile("#FF0000");
  EXPECT_EQ(MiddleOf("test/tile"), 0xFFFF0000u);
  WriteTile("#0000FF");
  EXPECT_EQ(MiddleOf("test/tile"), 0xFF0000FFu);
}

TEST_F(SpriteFiles, ArePaintedAnewWithAnotherEmojiFont) {
  WriteRecipes(R"({"ball": {"size": [32, 32], "layers": [{"glyph": "🔵"}]}})");
  const std::uint32_t before = MiddleOf("test/ball");
  SetFontFolders({"/nowhere"});
  ReloadSprites();
  EXPECT_NE(MiddleOf("test/ball"), before);
  SetFontFolders({});
}

TEST_F(SpriteFiles, ADamagedCacheIsReplaced) {
  WriteRecipes(R"({"tile": {"size": [900, 900], "layers": [{"fill": "#FF0000"}]}})");  // a small one gets no file
  MiddleOf("test/tile");
  fs::path kept;
  for (const auto& entry : fs::recursive_directory_iterator(cache))
    if (entry.is_regular_file()) kept = entry.path();
  ASSERT_FALSE(kept.empty());
  const auto size = fs::file_size(kept);
  for (const std::uintmax_t place : {std::uintmax_t(0), std::uintmax_t(5), size / 2, size - 1, size}) {
    if (place < size)
      std::fstream(kept, std::ios::in | std::ios::out | std::ios::binary).seekp(std::streamoff(place)).put('\x77');
    else
      fs::resize_file(kept, size / 2);
    EXPECT_EQ(MiddleOf("test/tile"), 0xFFFF0000u) << "damaged at " << place;
    EXPECT_EQ(fs::file_size(kept), size);
  }
}

TEST_F(SpriteFiles, WithoutAWritableCacheSpritesArePaintedAllTheSame) {
  std::ofstream(folder / "file") << "no folder";
  SetSpriteCacheFolder((folder / "file").string());
  WriteTile("#FF0000");
  EXPECT_EQ(MiddleOf("test/tile"), 0xFFFF0000u);
  EXPECT_EQ(errors, std::vector<std::string>());
}
}  // namespace
