// A board with goods on the shop's wall, seen only where the open shelf of offers ends above it. Between its cards the
// goods would look like a fault.
#include "engine/engine.h"
#include "engine/ui/places.h"
#include "shop/shelf.h"

namespace {
class Wares : public Frame {
public:
  void OnCreate() override {
    for (Shelf* shelf : object.Root().FindBelow<Shelf>()) shelves.push_back(*shelf);  // the home screen has others
  }
  void OnLateFrame() override {
    isFree = std::ranges::none_of(
        shelves, [this](const Ref<Shelf>& shelf) { return shelf->object.Shown() && ReachesHere(shelf->object); });
  }
  void Change(DrawState& state) const override {
    if (!isFree) state.alpha = 0;
  }

private:
  std::vector<Ref<Shelf>> shelves;
  bool isFree = false;

  bool ReachesHere(const Object& shelf) const {
    constexpr float kTop = 100;                       // of the goods, from the board's middle
    if (shelf.Get<Scroll>().Most() > 0) return true;  // its end only comes up while he pulls it
    return std::ranges::any_of(
        shelf.Children(), [this](const Object* card) { return card->Shown() && RoomOf(*card, object).low.y < kTop; });
  }
};
COMPONENT(Wares)
}  // namespace
