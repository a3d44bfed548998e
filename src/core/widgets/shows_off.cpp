// On a puppet in menus: now and then it does what its unit is known for.
#include "engine/engine.h"

namespace {
class ShowsOff : public Component {
public:
  void OnCreate() override {
    clips = object.Get<Clips>();
    clips->ended.Connect(*this, [this](const std::string& clip) {
      if (clip != "idle") Rest();
    });
  }
  void OnEnable() override {
    isSkillNext = false;
    Rest();
  }
  void OnFrame() override {
    constexpr float kIdle = 2;  // seconds from one to the next
    if (clips->Current() != "idle" || !Time::Reached(Time::now, restsSince + kIdle)) return;
    clips->Play(std::exchange(isSkillNext, !isSkillNext) ? "skill" : "attack", {.loop = false});
  }

private:
  Ref<Clips> clips;
  double restsSince = 0;
  bool isSkillNext = false;

  void Rest() {
    clips->Play("idle");
    restsSince = Time::now;
  }
};
COMPONENT(ShowsOff)
}  // namespace
