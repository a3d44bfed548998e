#include "core/protected_number.h"

#include <random>

std::uint64_t ProtectionMask() {
  static const std::uint64_t mask = [] {
    std::random_device device;  // not the game's own chance: the same battle must draw the same numbers
    return std::uint64_t(device()) << 32 | device();
  }();
  return mask;
}
