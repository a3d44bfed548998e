#include "battle_turnbased/controller/base_map_tb.h"

#include <algorithm>

#include "engine/draw/view.h"

COMPONENT(BaseMapTB)

// On a low screen the header comes down over the last row: then the places move together.
float BaseMapTB::Closeness() const {
  constexpr float kShare = .75f;  // of what the screen has less above its middle
  const auto [lowest, highest] = std::ranges::minmax(slots, {}, &Vec2::y);
  return 1 - kShare * LessAbove() / (highest.y - lowest.y);
}

float BaseMapTB::LessAbove() { return std::max(0.f, View::kUsualHeight - View::Height()) / 2 / kUnitsInWorldUnit; }

Vec2 BaseMapTB::PlaceOf(bool isTeamA, int slot) const {
  return OnField(isTeamA, boss && !isTeamA ? *boss : slots.at(std::size_t(slot)));
}

Vec2 BaseMapTB::OnField(bool isTeamA, Vec2 place) const {
  const float lowest = std::ranges::min(slots, {}, &Vec2::y).y;
  return object.ToWorld({isTeamA ? place.x : -place.x, lowest + (place.y - lowest) * Closeness()});
}

Vec2 BaseMapTB::PlaceBefore(const BaseUnitTB& unit) const {
  const Vec2 reach{1.4f, unit.isBigBoss ? -2.1f : -.25f};  // their bars stay apart, and beside a giant there is no room
  const Vec2 place = PlaceOf(unit.isTeamA, unit.slotIndex);
  return place + (unit.isTeamA ? reach : Vec2{-reach.x, reach.y});
}

Vec2 BaseMapTB::Centre(bool isTeamA) const {
  Vec2 sum;
  for (const Vec2 place : slots) sum += OnField(isTeamA, place);
  return sum * (1 / float(slots.size()));
}
