#include "engine/base/number_marks.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/number_text.h"

namespace {
constexpr char kDigits[] = "0123456789";

NumberMarks& Marks() {
  static auto& marks = *new NumberMarks;
  return marks;
}

// A language may have none.
bool BeginsWithMark(std::string_view text, std::string_view mark) { return !mark.empty() && text.starts_with(mark); }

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

void SetNumberMarks(const NumberMarks& marks) { Marks() = marks; }

const ShortUnits& OwnShortUnits() { return Marks().units; }

std::string WithOwnMarks(const std::string& english) {
  std::string own;
  for (const char c : english) {
    if (c == ',')
      own += Marks().thousands;
    else if (c == '.')
      own += Marks().decimal;
    else
      own += c;
  }
  if (own.ends_with('%')) {
    own.pop_back();
    own.insert(Marks().isPercentFirst ? std::min(own.find_first_of(kDigits), own.size()) : own.size(), Marks().percent);
  }
  return own;
}

std::optional<double> NumberIn(std::string_view ownMarks) {
  const std::string_view thousands = Marks().thousands, decimal = Marks().decimal;
  std::string digits;
  while (!ownMarks.empty()) {
    const bool isThousands = BeginsWithMark(ownMarks, thousands), isDecimal = BeginsWithMark(ownMarks, decimal);
    if (!isThousands) digits += isDecimal ? '.' : ownMarks[0];
    ownMarks.remove_prefix(isThousands ? thousands.size() : isDecimal ? decimal.size() : 1);
  }
  return ReadNumber<double>(digits);
}

std::string FittingForm(std::string_view forms, double number) {
  for (int left = Marks().formOf(number); left > 0 && forms.find('|') != forms.npos; --left)
    forms.remove_prefix(forms.find('|') + 1);
  return std::string(forms.substr(0, forms.find('|')));
}

void FitArticle(std::string& before, std::string_view number) {
  if (!Marks().areArticlesJoined) return;
  if (number.starts_with('<')) number.remove_prefix(number.find('>') + 1);                  // its colour
  const std::string_view first = number.substr(0, number.find_first_not_of(kDigits));       // "11" of "11.000"
  const bool isOne = first == "1" && !BeginsWithMark(number.substr(1), Marks().thousands);  // 1.000 is "mille"
  if (!first.starts_with('8') && first != "11" && !isOne) return;  // otto, ottanta, undici, uno
  constexpr std::pair<std::string_view, std::string_view> kArticles[] = {
      {"il ", "l'"}, {"Il ", "L'"}, {"al ", "all'"}, {"del ", "dell'"}, {"i ", "gli "}, {"I ", "Gli "}};
  for (const auto& [article, joined] : kArticles) {
    const std::size_t start = before.size() - article.size();
    if (before.ends_with(article) && (start == 0 || before[start - 1] == ' ' || before[start - 1] == '\n'))
      return void(before.replace(start, article.size(), joined));
  }
}
