#include "core/protected_number.h"

#include <gtest/gtest.h>

#include <cstring>

#include "engine/base/json_text.h"

namespace {
struct Purse {
  ProtectedInt gold;
  ProtectedLong exp;
  ProtectedFloat rate;
  ProtectedDouble since;
  FIELDS(gold, exp, rate, since)
};

TEST(ProtectedNumber, IsPlainInFormulasTextsAndFiles) {
  Purse purse{.gold = 42, .exp = 5'000'000'000, .rate = -0.75f, .since = 0.1};
  EXPECT_EQ(purse.gold * 2 + 1, 85);
  EXPECT_TRUE(purse.gold == 42 && purse.gold > 41 && Purse().gold == 0);
  EXPECT_EQ(Format("{0:n0}, {1}", purse.exp, purse.rate), "5,000,000,000, -0.75");
  EXPECT_EQ(ToText(purse), R"({"gold":42,"exp":5000000000,"rate":-0.75,"since":0.1})");
  EXPECT_EQ(FromText<Purse>(ToText(purse)).since, 0.1);
}

TEST(ProtectedNumber, CannotBeFoundInMemory) {
  const ProtectedInt gold = 123'456;
  int stored = 0;
  std::memcpy(&stored, &gold, sizeof stored);
  EXPECT_NE(stored, 123'456);
}

TEST(ProtectedNumber, ReadsNumbersThatWereStoredAsText) {
  std::vector<std::string> problems;
  const auto read = [&](const std::string& gold) {
    return int(FromText<Purse>(R"({"gold":)" + gold + "}", "save", Reading::SAVE, &problems).gold);
  };
  EXPECT_EQ(read(R"("12")"), 12);
  EXPECT_EQ(read(R"("12 coins")"), 0);  // as any text that is no number
  EXPECT_TRUE(problems.empty());
}

TEST(ProtectedNumber, RoundsHalvesToEvenAndRefusesWhatDoesNotFit) {
  for (const auto& [from, to] : {std::pair(2.5, 2), {3.5, 4}, {-2.5, -2}, {2147483647.0, 2147483647}})
    EXPECT_EQ(ProtectedInt(from), to) << from;
  EXPECT_THROW(ProtectedInt(2147483648.0), std::overflow_error);
  EXPECT_THROW(ProtectedInt(3'000'000'000), std::overflow_error);
  EXPECT_THROW(ProtectedLong(std::nan("")), std::overflow_error);
}

TEST(ProtectedNumber, SumsStopAtTheLargestNumber) {
  ProtectedInt gold = 2'147'483'000;
  gold += 1'000'000;
  EXPECT_EQ(gold, 2'147'483'647);
  gold -= -1;
  EXPECT_EQ(gold, 2'147'483'647);
}
}  // namespace
