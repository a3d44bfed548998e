// Circles and boxes that tell when they overlap. No forces: moving is setting a place. Results are always in creation
// order, so a battle runs the same every time.
#pragma once
#include "engine/objects/object.h"

// One shape; its object's layer says what it is. Enter and exit go to OnEnter and OnExit of the object's components,
// pair by pair: a fast body first, and what lies first on its path first. If that hides one, the other is not told.
// What was destroyed can't be handed over: nobody hears an exit from it.
class Body : public Component {
public:
  float radius = 0;   // a circle; 0: a box of this size, turned with its object
  Vec2 size, offset;  // in the object's own units: both grow with its scale
  bool fast = false;  // its whole path since the last step counts, not only where it is now
  FIELDS(radius, size, offset, fast)

private:
  friend class PathOf;
  Vec2 lastPlace;
  std::uint32_t lastEnabling = 0;  // showing starts a new path
};

void LetMeet(Layer one, Layer other);  // only pairs of layers named here report contacts
void StepContacts();                   // once each physics step

// Queries. The limit counts bodies in creation order.
inline constexpr std::size_t kEveryBody = std::size_t(-1);
std::vector<Body*> BodiesInCircle(Vec2 centre, float radius, Layer layer, std::size_t limit = kEveryBody);
std::vector<Body*> BodiesInBox(Vec2 centre, Vec2 size, float angle, Layer layer, std::size_t limit = kEveryBody);

struct LineHit {
  Body* body = nullptr;
  Vec2 point;  // where the line enters it
};
LineHit FirstOnLine(Vec2 from, Vec2 to, Layer layer);
