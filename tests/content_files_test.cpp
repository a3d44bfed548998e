#include "engine/base/content_files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {
struct Cannon {
  int damage = 0;
  FIELDS(damage)
};

// A content folder of its own, so that the tests need none of the game's files.
class ContentFiles : public testing::Test {
protected:
  void SetUp() override {
    std::filesystem::create_directories(folder / "guns" / "old");
    SetContentFolder(folder.string());
  }
  void TearDown() override {
    SetContentFolder("");
    std::filesystem::remove_all(folder);
  }
  void Write(const std::string& path, const std::string& text) { std::ofstream(folder / path) << text; }

  std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "content_files_test";
};

TEST_F(ContentFiles, AreFoundByPathAndListedInOrder) {
  Write("guns/small.json", "{\"damage\": 3}");
  Write("guns/big.json", "{}");
  Write("guns/old/rusty.json", "{}");
  Write("guns/notes.txt", "");
  EXPECT_EQ(LoadContent<Cannon>("guns/small").damage, 3);
  EXPECT_EQ(ContentIn("guns"), (std::vector<std::string>{"guns/big", "guns/old/rusty", "guns/small"}));
  EXPECT_TRUE(HasContent("guns/big") && HasContent("guns/notes.txt") && !HasContent("guns") &&
              !HasContent("guns/none"));
}

TEST_F(ContentFiles, ErrorsNameFileLineAndMember) {
  Write("guns/bad.json", "{\n \"damge\": 3\n}");
  const auto errorOf = [](const char* path) -> std::string {
    try {
      LoadContent<Cannon>(path);
    } catch (const std::runtime_error& error) {
      return error.what();
    }
    return "";
  };
  EXPECT_TRUE(errorOf("guns/bad").starts_with("content/guns/bad.json:2: damge ")) << errorOf("guns/bad");
  EXPECT_EQ(errorOf("guns/none"), "content/guns/none.json: no such file");
}
}  // namespace
