// Around tabs that scroll to the side: they come to rest with whole ones in the window, and small arrows tell of more.
//   { "name": "tabBar", "TabBar": { "pitch": 118 }, "children": [ { "name": "tabs", "Row": {}, "Scroll": {} },
//     { "name": "moreLeft", "Image": {} }, { "name": "moreRight", "Image": {} } ] }
#include "engine/engine.h"

namespace {
class TabBar : public Component {
public:
  float pitch = 100;  // from one tab to the next
  FIELDS(pitch)       // the rest is found by name: the screen around it knows its tabs, too

  void OnCreate() override {
    tabs = object.Part("tabs").Get<Scroll>();
    moreLeft = object.Part("moreLeft");
    moreRight = object.Part("moreRight");
  }
  void OnFrame() override {
    constexpr float kRest = .1f, kGlide = .15f, kNear = 1;
    const float offset = tabs->Offset(), whole = std::round(offset / pitch) * pitch;
    moreLeft->SetShown(offset > kNear);
    moreRight->SetShown(offset < tabs->Most() - kNear);
    resting = offset == last ? resting + Time::realFrame : 0;
    last = offset;
    if (resting < kRest || std::abs(offset - whole) < kNear) return;
    resting = 0;
    tabs->SetOffset(whole, kGlide);
  }

private:
  Ref<Scroll> tabs;
  Ref<Object> moreLeft, moreRight;
  float last = 0, resting = 0;
};
COMPONENT(TabBar)
}  // namespace
