#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <regex>

namespace {
// Chooses the tests whose names hold this expression, as CTest does with its own. False: there are none.
bool Choose(const std::regex& part) {
  std::string chosen;
  const testing::UnitTest& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i) {
    const testing::TestSuite& suite = *all.GetTestSuite(i);
    for (int j = 0; j < suite.total_test_count(); ++j) {
      const std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(j)->name();
      if (std::regex_search(name, part)) chosen += name + ":";
    }
  }
  GTEST_FLAG_SET(filter, chosen);
  return !chosen.empty();
}
}  // namespace

// Each run of the tests has a temporary folder of its own, so that several can run side by side.
int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  const char* part = std::getenv("TESTS");
  if (part && *part && !Choose(std::regex(part, std::regex::extended))) return EXIT_FAILURE;
  std::string folder = std::filesystem::temp_directory_path() / "fellmarch-tests-XXXXXX";
  if (!mkdtemp(folder.data())) return EXIT_FAILURE;
  setenv("TEST_TMPDIR", folder.c_str(), true);  // where testing::TempDir() looks
  setenv("TMPDIR", folder.c_str(), true);
  const int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(folder);
  return result;
}
