// Around tabs that scroll to the side: they come to rest with whole ones in the window, and small arrows lead to more.
//   { "name": "tabBar", "TabBar": { "pitch": 118 }, "children": [ { "name": "tabs", "Row": {}, "Scroll": {} },
//     { "name": "moreLeft", "Image": {}, "Button": {} }, { "name": "moreRight", "Image": {}, "Button": {} } ] }
#include "engine/engine.h"

namespace {
class TabBar : public Component {
public:
  float pitch = 100;  // from one tab to the next
  FIELDS(pitch)       // the rest is found by name: the screen around it knows its tabs, too

  void OnCreate() override {
    tabs = object.Part("tabs").Get<Scroll>();
    moreLeft = object.Part("moreLeft").Get<Button>();
    moreRight = object.Part("moreRight").Get<Button>();
    moreLeft->clicked.Connect(*this, [this] { Turn(-1); });
    moreRight->clicked.Connect(*this, [this] { Turn(1); });
  }
  void OnFrame() override {
    constexpr float kRest = .1f, kGlide = .15f, kNear = 1;
    const float offset = tabs->Offset(), whole = std::round(offset / pitch) * pitch;
    moreLeft->object.SetShown(offset > kNear);
    moreRight->object.SetShown(offset < tabs->Most() - kNear);
    resting = offset == last ? resting + Time::realFrame : 0;
    last = offset;
    if (resting < kRest || std::abs(offset - whole) < kNear) return;
    resting = 0;
    tabs->SetOffset(whole, kGlide);
  }

private:
  Ref<Scroll> tabs;
  Ref<Button> moreLeft, moreRight;
  float last = 0, resting = 0;

  void Turn(int way) {
    constexpr int kTabs = 4;
    constexpr float kSeconds = .25f;
    tabs->SetOffset(tabs->Offset() + float(way * kTabs) * pitch, kSeconds);
  }
};
COMPONENT(TabBar)
}  // namespace
