// A board with goods on the shop's wall, seen only where the open shelf of offers ends above it. Between its cards the
// goods would look like a fault.
#include "engine/engine.h"
#include "engine/ui/places.h"
#include "shop/shelf.h"

namespace {
class Wares : public Frame {
public:
  void OnLateFrame() override { isFree = !IsCovered(); }
  void Change(DrawState& state) const override {
    if (!isFree) state.alpha = 0;
  }

private:
  bool isFree = false;

  bool IsCovered() const {
    constexpr float kTop = 100;  // of the goods, from the board's middle
    const Shelf* open = FindShown<Shelf>();
    return open && std::ranges::any_of(open->object.Children(), [&](const Object* card) {
             return card->Shown() && RoomOf(*card, object).low.y < kTop;
           });
  }
};
COMPONENT(Wares)
}  // namespace
