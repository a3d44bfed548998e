// On a popup's panel that holds a long list: on higher screens the panel and its lists grow, what stands above a list
// stays above it, and what stands below stays below. A child with a ScreenEdge of its own is left alone.
#include "engine/engine.h"

namespace {
class TallPanel : public Component {
public:
  void OnBuilt() override {
    Follow(object, ScreenSide::BOTH);
    Spread(object, 0);
  }

private:
  static constexpr float kLong = 500;  // lists and their grounds from this height on grow

  static float HeightOf(const Object& child) {
    if (const Scroll* list = child.Find<Scroll>()) return list->way == ScrollWay::DOWN ? list->size.y : 0;
    const Image* ground = child.Find<Image>();
    return ground ? ground->size.y : 0;
  }

  // The first long thing in it, as high as it is and where it is; a size of 0: there is none.
  static Box LongPart(const Object& parent, float at) {
    for (const Object* child : parent.Children()) {
      const float middle = at + child->position.y, height = HeightOf(*child);
      const Box found = height >= kLong ? Box::Around({0, middle}, {0, height}) : LongPart(*child, middle);
      if (found.Size().y > 0) return found;
    }
    return {};
  }

  static void Follow(Object& child, ScreenSide side) {
    if (!child.Find<ScreenEdge>()) child.Add<ScreenEdge>().side = side;
  }

  static void Spread(const Object& parent, float at) {
    const Box list = LongPart(parent, at);
    for (Object* child : parent.Children()) {
      const float middle = at + child->position.y;
      if (HeightOf(*child) >= kLong)
        Follow(*child, ScreenSide::BOTH);
      else if (LongPart(*child, middle).Size().y > 0)
        Spread(*child, middle);
      else if (middle >= list.high.y)
        Follow(*child, ScreenSide::TOP);
      else if (middle <= list.low.y)
        Follow(*child, ScreenSide::BOTTOM);
    }
  }
};
COMPONENT(TallPanel)
}  // namespace
