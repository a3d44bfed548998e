#include "startup/outside/account_code.h"

#include <gtest/gtest.h>

#include <set>

TEST(AccountCode, NoticesEachSlip) {
  const std::string signs = "23456789ACDFHJKMPQRTWXY0O1ILSBZGENUV";
  for (int tried = 0; tried < 20; ++tried) {
    const std::string code = NewAccountCode();
    SCOPED_TRACE(code);
    EXPECT_EQ(ReadAccountCode(code), code);
    for (std::size_t i = 0; i < code.size(); ++i) {
      if (code[i] == '-') continue;
      std::string slip = code;
      for (const char sign : signs) {
        slip[i] = sign;
        EXPECT_EQ(ReadAccountCode(slip), sign == code[i] ? code : "") << slip;
      }
      slip = code;
      const std::size_t next = code.find_first_not_of('-', i + 1);
      if (next == code.npos || code[next] == code[i]) continue;
      std::swap(slip[i], slip[next]);
      EXPECT_EQ(ReadAccountCode(slip), "") << slip;
    }
  }
}

TEST(AccountCode, IsTakenHoweverItIsWritten) {
  const std::string code = AccountCodeOf("ada");
  std::string bare, small;
  for (const char sign : code) {
    if (sign != '-') bare += sign;
    small += char(std::tolower(sign));
  }
  for (const std::string& typed : {bare, small, " " + code + "\n", "\xe2\x80\x8b" + code})
    EXPECT_EQ(ReadAccountCode(typed), code);
  for (const std::string& typed : {std::string(), code + "2", code.substr(1), std::string("ada")})
    EXPECT_EQ(ReadAccountCode(typed), "");
}

TEST(AccountCode, IsNewEachTime) {
  std::set<std::string> codes;
  for (int i = 0; i < 1000; ++i) codes.insert(NewAccountCode());
  EXPECT_EQ(codes.size(), 1000u);
}
