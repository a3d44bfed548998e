#include "startup/outside/account_code.h"

#include <sodium/crypto_generichash.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <stdexcept>

namespace {
// No two of them look alike. Their number is a prime, so that the sum below notices each slip.
constexpr std::string_view kSigns = "23456789ACDFHJKMPQRTWXY";
constexpr std::size_t kLength = 16, kGroup = 4;  // 15 signs by chance are 67 bits, the last one is the check
using Bytes = std::array<unsigned char, 32>;

std::size_t CheckSum(const std::string& signs) {
  std::size_t sum = 0;
  for (std::size_t i = 0; i < signs.size(); ++i) sum += (i + 1) * kSigns.find(signs[i]);
  return sum % kSigns.size();
}

std::string Grouped(const std::string& signs) {
  std::string code;
  for (std::size_t i = 0; i < signs.size(); i += kGroup) code += (i ? "-" : "") + signs.substr(i, kGroup);
  return code;
}

Bytes Hash(const std::string& text) {
  Bytes hash;
  crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const unsigned char*>(text.data()), text.size(),
                     nullptr, 0);
  return hash;
}

std::string Mark(const std::string& text) {
  constexpr std::size_t kBytes = 16;
  constexpr char digits[] = "0123456789abcdef";
  const Bytes hash = Hash(text);
  std::string mark;
  for (std::size_t i = 0; i < kBytes; ++i) mark.append({digits[hash[i] >> 4], digits[hash[i] & 15]});
  return mark;
}

// Each byte gives a sign or, so that all are as likely, none.
void AddSigns(std::string& signs, const Bytes& bytes) {
  for (const std::size_t byte : bytes)
    if (signs.size() < kLength - 1 && byte < 256 / kSigns.size() * kSigns.size()) signs += kSigns[byte % kSigns.size()];
}

std::string WithCheck(std::string signs) {
  const auto fits = [&](char last) { return CheckSum(signs + last) == 0; };
  return Grouped(signs + *std::ranges::find_if(kSigns, fits));
}
}  // namespace

std::string NewAccountCode() {
  std::string signs;
  while (signs.size() < kLength - 1) {
    Bytes random;
    if (getentropy(random.data(), random.size()) != 0) throw std::runtime_error("the system gives no random numbers");
    AddSigns(signs, random);
  }
  return WithCheck(signs);
}

std::string AccountCodeOf(const std::string& name) {
  std::string signs;
  for (int part = 0; signs.size() < kLength - 1; ++part)
    AddSigns(signs, Hash(std::to_string(part) + " code of " + name));
  return WithCheck(signs);
}

std::string ReadAccountCode(const std::string& typed) {
  std::string signs;
  for (const unsigned char sign : typed) {
    const char upper = char(std::toupper(sign));
    if (kSigns.find(upper) != kSigns.npos)
      signs += upper;
    else if (std::isalnum(sign))
      return "";
  }
  return signs.size() == kLength && CheckSum(signs) == 0 ? Grouped(signs) : "";
}

std::string PlayerOfCode(const std::string& code) { return Mark("player of " + code); }
std::string LockOfCode(const std::string& code) { return Mark("lock of " + code); }
