#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

// Each run of the tests has a temporary folder of its own, so that several can run side by side.
int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  std::string folder = std::filesystem::temp_directory_path() / "fellmarch-tests-XXXXXX";
  if (!mkdtemp(folder.data())) return EXIT_FAILURE;
  setenv("TEST_TMPDIR", folder.c_str(), true);  // where testing::TempDir() looks
  setenv("TMPDIR", folder.c_str(), true);
  const int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(folder);
  return result;
}
