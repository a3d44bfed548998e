#include "engine/objects/ref.h"

#include <stdexcept>
#include <vector>

#include "engine/objects/type_name.h"

namespace {
std::uint32_t usedSlots = 1, created = 0;

std::vector<std::uint32_t>& FreeSlots() {
  static auto& slots = *new std::vector<std::uint32_t>;
  return slots;
}

std::uint32_t TakeSlot() {
  std::vector<std::uint32_t>& free = FreeSlots();
  if (free.empty()) {
    if (usedSlots == kMostMortals) throw std::runtime_error("too many objects");
    return usedSlots++;
  }
  const std::uint32_t slot = free.back();
  free.pop_back();
  return slot;
}
}  // namespace

Mortal::Mortal() : serial(++created), slot_(TakeSlot()), life_(++lives[slot_]) {}

void Mortal::Die() {
  if (lives[slot_] == life_) ++lives[slot_];
}

Mortal::~Mortal() {
  Die();
  FreeSlots().push_back(slot_);
}

void ThrowGone(const std::type_info& type) { throw std::runtime_error("used a " + TypeName(type) + " that is gone"); }
