// On a puppet in menus: now and then, and when it is tapped, it does what its unit is known for.
#include "engine/engine.h"

namespace {
class ShowsOff : public Component {
public:
  void OnCreate() override {
    clips = object.Get<Clips>();
    clips->ended.Connect(*this, [this](const std::string& clip) {
      if (clip != "idle") Rest();
    });
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (clips->Current() == "idle") ShowOff();
    });
  }
  void OnEnable() override {
    isSkillNext = false;
    Rest();
  }
  void OnFrame() override {
    constexpr float kIdle = 2;  // seconds from one to the next
    if (clips->Current() != "idle" || !Time::Reached(Time::now, restsSince + kIdle)) return;
    ShowOff();
  }

private:
  Ref<Clips> clips;
  double restsSince = 0;
  bool isSkillNext = false;

  void ShowOff() { clips->Play(std::exchange(isSkillNext, !isSkillNext) ? "skill" : "attack", {.loop = false}); }
  void Rest() {
    clips->Play("idle");
    restsSince = Time::now;
  }
};
COMPONENT(ShowsOff)
}  // namespace
