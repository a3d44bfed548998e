#include "engine/base/number_marks.h"

#include <utility>

namespace {
NumberMarks& Marks() {
  static auto& marks = *new NumberMarks;
  return marks;
}
}  // namespace

void SetNumberMarks(NumberMarks marks) { Marks() = std::move(marks); }

std::string WithOwnMarks(const std::string& english) {
  std::string own;
  for (const char c : english) own += c == ',' ? Marks().thousands : c == '.' ? Marks().decimal : std::string(1, c);
  return own;
}
