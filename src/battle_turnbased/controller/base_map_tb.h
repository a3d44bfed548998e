// The ground of a turn-based battle: six places for each side, two of them in front.
#pragma once
#include "battle_turnbased/combat/base_unit_tb.h"
#include "engine/ui/image.h"

class BaseMapTB : public Component {
public:
  Vec2 PlaceOf(bool isTeamA, int slot) const;
  float Closeness() const;                         // 1 where there is room; less where the places move together
  static float LessAbove();                        // by so much a low screen shows less above its middle
  Vec2 PlaceBefore(const BaseUnitTB& unit) const;  // where an enemy stands to strike it
  Vec2 Centre() const { return object.World(); }
  Vec2 Centre(bool isTeamA) const;  // of one side, for what hits all of it

  Ref<Area> shade;  // over all but whoever casts
  FIELDS(slots, boss, shade)

private:
  std::array<Vec2, 6> slots;  // of the player's side; the other one mirrors it
  std::optional<Vec2> boss;   // where he stands instead of in the first of them; mirrored, too

  Vec2 OnField(bool isTeamA, Vec2 place) const;
};
