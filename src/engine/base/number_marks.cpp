#include "engine/base/number_marks.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {
NumberMarks& Marks() {
  static auto& marks = *new NumberMarks;
  return marks;
}

bool IsWhole(double number) { return std::trunc(number) == number; }

// The few that Slavic languages count apart: 2 to 4, 22 to 24, but not 12 to 14.
bool IsFew(double number) {
  const double ones = std::fmod(std::fabs(number), 10), tens = std::fmod(std::fabs(number), 100);
  return ones >= 2 && ones <= 4 && !(tens >= 12 && tens <= 14);
}
}  // namespace

int FormOfEnglish(double number) { return std::fabs(number) == 1 ? 0 : 1; }
int FormOfFrench(double number) { return std::fabs(number) < 2 ? 0 : 1; }
int FormOfRussian(double number) {
  const bool isOne = std::fmod(std::fabs(number), 10) == 1 && std::fmod(std::fabs(number), 100) != 11;
  return isOne ? 0 : !IsWhole(number) || IsFew(number) ? 1 : 2;
}
int FormOfPolish(double number) { return std::fabs(number) == 1 ? 0 : !IsWhole(number) || IsFew(number) ? 1 : 2; }

void SetNumberMarks(NumberMarks marks) { Marks() = std::move(marks); }

std::string WithOwnMarks(const std::string& english) {
  std::string own;
  for (const char c : english) own += c == ',' ? Marks().thousands : c == '.' ? Marks().decimal : std::string(1, c);
  if (Marks().isPercentFirst && own.ends_with('%')) {
    own.pop_back();
    own.insert(std::min(own.find_first_of("0123456789"), own.size()), 1, '%');
  }
  return own;
}

std::string FittingForm(std::string_view forms, double number) {
  for (int left = Marks().formOf(number); left > 0 && forms.find('|') != forms.npos; --left)
    forms.remove_prefix(forms.find('|') + 1);
  return std::string(forms.substr(0, forms.find('|')));
}
