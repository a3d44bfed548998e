#include "core/protected_number.h"

#include <random>

namespace {
std::int32_t Draw() {  // not of the game's own chance: the same battle must draw the same numbers
  return std::int32_t(std::random_device()());
}
}  // namespace

std::int32_t ProtectedConst::XOR_INT() {
  static const std::int32_t mask = Draw();
  return mask;
}

std::int64_t ProtectedConst::XOR_LONG() {
  static const std::int64_t mask = Draw();
  return mask;
}
