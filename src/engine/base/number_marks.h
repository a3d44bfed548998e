// How the player's language writes numbers, 12,345.6 in English, 12.345,6 in German, 12 345,6 in French, and what
// things are called behind them: 1 turn, 2 turns.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Which of a text's word forms fits a number, from 0.
int FormOfEnglish(double number);  // 1 turn, 2 turns
int FormOfFrench(double number);   // 1,5 tour
int FormOfRussian(double number);  // 21 ход, 22 хода, 25 ходов; 1,5 хода
int FormOfPolish(double number);   // 1 tura, 22 tury, 21 tur; 1,5 tury

struct ShortUnits {  // 1.23M and 1.23B
  const char *large = "M", *huge = "B";
  std::int64_t sizeOfLarge = 1'000'000, sizeOfHuge = 1'000'000'000;
};
struct NumberMarks {
  const char *thousands = ",", *decimal = ".";
  const char* percent = "%";
  bool isPercentFirst = false;  // %50
  int (*formOf)(double number) = FormOfEnglish;
  bool areArticlesJoined = false;  // Italian: "del 5%", but "dell'8%"
  ShortUnits units;
};
void SetNumberMarks(const NumberMarks& marks);                   // for all numbers that players read
const ShortUnits& OwnShortUnits();                               // for 1.23M
std::string WithOwnMarks(const std::string& english);            // "12,345.6"   "-50%"
std::optional<double> NumberIn(std::string_view ownMarks);       // "12.345,6"   none for "twelve"
std::string FittingForm(std::string_view forms, double number);  // "turn|turns"
void FitArticle(std::string& before, std::string_view number);   // "... del ", "8%"
