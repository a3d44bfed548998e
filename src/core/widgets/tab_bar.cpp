// Around tabs that scroll to the side: they come to rest with whole ones in the window, and small arrows lead to more.
// The one that is on comes into sight, whoever chose it, also when the row opens or others beside it come or go.
//   { "name": "tabBar", "TabBar": { "pitch": 118 }, "children": [
//     { "name": "tabs", "ToggleGroup": {}, "Row": {}, "Scroll": {} },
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
  void OnEnable() override { chosen = nullptr; }
  void OnFrame() override {
    constexpr float kRest = .1f, kGlide = .15f, kNear = 1;
    ShowChosen();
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
  Ref<Toggle> chosen;
  Vec2 placeOfChosen;
  float last = 0, resting = 0;

  void ShowChosen() {
    constexpr float kSeconds = .2f;
    const std::vector<Toggle*> all = tabs->object.Get<ToggleGroup>().Toggles();
    const auto on = std::ranges::find_if(all, &Toggle::IsOn);
    if (on == all.end()) return;
    const Object& tab = (*on)->object;
    const bool isOther = chosen.Get() != *on;
    if (!isOther && tab.position == placeOfChosen) return;
    // A tapped one is in sight already, and nothing may slide under the finger.
    if (!chosen || !tabs->HasInSight(tab)) tabs->ShowPart(tab, true, chosen && isOther ? kSeconds : 0);
    chosen = **on;
    placeOfChosen = tab.position;
  }

  void Turn(int way) {
    constexpr int kTabs = 4;
    constexpr float kSeconds = .25f;
    tabs->SetOffset(tabs->Offset() + float(way * kTabs) * pitch, kSeconds);
  }
};
COMPONENT(TabBar)
}  // namespace
