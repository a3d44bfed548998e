#include "battle_turnbased/controller/base_map_tb.h"

COMPONENT(BaseMapTB)

Vec2 BaseMapTB::PlaceOf(bool isTeamA, int slot) const {
  const Vec2 place = slots.at(std::size_t(slot));
  return object.ToWorld(isTeamA ? place : Vec2{-place.x, place.y});
}

Vec2 BaseMapTB::PlaceBefore(const BaseUnitTB& unit) const {
  constexpr Vec2 kReach{1.4f, -.25f};  // their bars stay apart
  const Vec2 place = PlaceOf(unit.isTeamA, unit.slotIndex);
  return place + (unit.isTeamA ? kReach : Vec2{-kReach.x, kReach.y});
}

Vec2 BaseMapTB::Centre(bool isTeamA) const {
  Vec2 sum;
  for (std::size_t slot = 0; slot < slots.size(); ++slot) sum += PlaceOf(isTeamA, int(slot));
  return sum * (1 / float(slots.size()));
}
