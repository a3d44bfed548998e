// What a program says to --help: what it is for and what it takes.
#pragma once
#include <cstdio>
#include <string_view>

inline bool AsksForHelp(int count, char** words, const char* help) {  // then it is said, and the program ends well
  if (count < 2 || (std::string_view(words[1]) != "--help" && std::string_view(words[1]) != "-h")) return false;
  std::fputs(help, stdout);
  return true;
}
