#include <cstdio>
#include <exception>

#include "engine/app/app.h"

int main(int count, char** arguments) try {
  AppOptions options{.firstScene = "Root"};
  ReadArguments(count, arguments, options);
  return RunApp(options);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
