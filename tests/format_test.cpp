/*
 * Compares what Format makes of many patterns with the text expected.
 */
#include "engine/base/format.h"

#include <gtest/gtest.h>

#include <limits>

// A place without an argument stays as written, like {7}, and a format that isn't understood is
// passed over, so {0:xyz} gives 1. Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
// An argument that looks like a place is not filled again. The words between bars are chosen by
// the number, the first for 1.
TEST(Format, FillsPlacesAndNeverFails) {
  const struct {
    std::string is, shouldBe;
  } rows[] = {
      {Format("{0} reached level {1}", "Marek", 12), "Marek reached level 12"},
      {Format("{5:00}-{0:00}{1:00}", 1, 2, 3, 4, 5, 6), "06-0102"},
      {Format("{0}, {0}!", std::string("Ada")), "Ada, Ada!"},
      {Format("{0:n0} {1:n0} {2:N0} {3:n2}", 999, -1000, 1234567890123456789, 12345.678f),
       "999 -1,000 1,234,567,890,123,456,789 12,345.68"},
      {Format("{0:p0} {1:p1} {2:p0}", .5f, .1234, 12), "50% 12.3% 1,200%"},
      {Format("{0:f2} {1:f0} {2:f0} {3:f0}", 1234.5f, 2.5, 3.5f, -.4), "1234.50 2 4 0"},
      {Format("{0:00} {1:00} {2:000}", -5, 7.5, 1234), "-05 08 1234"},
      {Format("{0} {1} {2} {3}", .15f * 100, .3f * 100, 1.25, 1234567.f), "15 30 1.25 1234567"},
      {Format("{0} {1} {2} {3}", 12345678.f, -0.f, 1e-9, 9999999.9), "12345678 0 0 10000000"},
      {Format("{0}", std::numeric_limits<double>::quiet_NaN()), "-"},
      {Format("{0} {1} {7}", "a"), "a {1} {7}"},
      {Format("no place", 1, 2), "no place"},
      {Format("{ 0 } {0 :n0} {0: n0}", 1000), "1000 1,000 1,000"},
      {Format("{0:xyz} {0:} {0:n} {0:n-1} {0:n99999999999}", 1), "1 1 1.00 1 1"},
      {Format("{} {a} {-1} {99999999999999999999} } {0", 1), "{} {a} {-1} {99999999999999999999} } {0"},
      {Format("{{0}} {x {0}", 1), "{1} {x 1"},
      {Format("{0} {1}", "{1}", "b"), "{1} b"},
      {Format("{0:n0}", "text"), "text"},
      {Format("{0} {0|turn|turns}, {1} {1|turn|turns}, {2} {2|turn|turns}", 1, 2, "3"), "1 turn, 2 turns, 3 turns"},
      {Format(""), ""},
  };
  // EXPECT_EQ goes on after a failure, so one run shows every row that is wrong.
  for (const auto& row : rows) EXPECT_EQ(row.is, row.shouldBe);
}
