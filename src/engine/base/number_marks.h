// How the player's language writes numbers: 12,345.6 in English, 12.345,6 in German, 12 345,6 in French.
#pragma once
#include <string>

struct NumberMarks {
  std::string thousands = ",", decimal = ".";
};
void SetNumberMarks(NumberMarks marks);                // for all that Format writes as n, f or p
std::string WithOwnMarks(const std::string& english);  // "12,345.6"
