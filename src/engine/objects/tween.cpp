#include "engine/objects/tween.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/objects/clock.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/tween_list.h"

namespace {
enum class StepKind {
  OF_CALLER,  // ends with the component that asked for it
  OF_ENGINE,  // does without
  SHAKE,      // of the engine, and goes to its end when the target is hidden: that must not stay out of place
};

struct Tween {
  std::uint32_t id;
  Lease target;           // it ends with its target
  Ref<Component> caller;  // whose callbacks these are
  StepKind kind;
  double began;
  float seconds;
  TweenStep step;
  TweenOptions options;
  bool over = false;

  void Step() {
    if (target.Valid() && (caller || kind != StepKind::OF_CALLER)) return Advance();
    over = true;
    if (kind == StepKind::SHAKE && target.Owner()) step(1);
  }
  void Advance() {
    const double clock = options.realTime ? Time::real : Time::now;
    if (!Time::Reached(clock, began)) return;  // still in its delay
    over = Time::Reached(clock, began + seconds);
    step(over ? 1 : Eased(options.ease, float((clock - began) / seconds)));
    if (over && options.done && caller && target.Valid()) options.done();
  }
};
std::vector<std::unique_ptr<Tween>>& tweens = *new std::vector<std::unique_ptr<Tween>>;
std::uint32_t lastTween = 0;

class Tweened : public Component {};  // lets the target own what moves it

Wait AddTween(Component& caller, StepKind kind, Object& target, float seconds, TweenStep step, TweenOptions options) {
  Tweened* owner = target.Find<Tweened>();
  if (!owner) owner = &target.Add<Tweened>();
  const double began = (options.realTime ? Time::real : Time::now) + options.delay;
  tweens.push_back(std::make_unique<Tween>(Tween{++lastTween, Lease(*owner, Lease::HIDDEN), caller, kind, began,
                                                 seconds, std::move(step), std::move(options)}));
  return {Wait::TWEEN, 0, lastTween};
}
}  // namespace

float Eased(Ease ease, float part) {
  constexpr float kOvershoot = 1.70158f;
  const float left = 1 - part;
  switch (ease) {
    case Ease::LINEAR: return part;
    case Ease::OUT_QUAD: return 1 - left * left;
    case Ease::IN_QUAD: return part * part;
    case Ease::IN_OUT_QUAD: return part < .5f ? 2 * part * part : 1 - 2 * left * left;
    case Ease::OUT_CUBIC: return 1 - left * left * left;
    case Ease::IN_BACK: return part * part * ((kOvershoot + 1) * part - kOvershoot);
    case Ease::OUT_BACK: return 1 - left * left * ((kOvershoot + 1) * left - kOvershoot);
  }
  return part;
}

void StepTweens() {
  for (std::size_t i = 0, count = tweens.size(); i < count; ++i) {  // those that begin now start in the next frame
    Tween& tween = *tweens[i];
    try {
      tween.Step();
    } catch (...) {
      tween.over = true;
      LogCaught("tween of " + tween.target.OwnerName());
    }
  }
  std::erase_if(tweens, [](const auto& tween) { return tween->over; });
}

bool TweenRuns(std::uint32_t id) {
  return std::any_of(tweens.begin(), tweens.end(), [id](const auto& tween) { return tween->id == id; });
}

// ---- what components offer
Wait Component::Animate(Object& target, float seconds, TweenStep step, TweenOptions options) {
  return AddTween(*this, StepKind::OF_CALLER, target, seconds, std::move(step), std::move(options));
}

Wait Component::MoveTo(Object& target, Vec2 world, float seconds, TweenOptions options) {
  const Vec2 from = target.World();
  const auto step = [&target, from, world](float part) { target.SetWorld(from + (world - from) * part); };
  return AddTween(*this, StepKind::OF_ENGINE, target, seconds, step, std::move(options));
}

Wait Component::MoveLocal(Object& target, Vec2 position, float seconds, TweenOptions options) {
  const Vec2 from = target.position;
  const auto step = [&target, from, position](float part) { target.position = from + (position - from) * part; };
  return AddTween(*this, StepKind::OF_ENGINE, target, seconds, step, std::move(options));
}

Wait Component::ScaleTo(Object& target, Vec2 scale, float seconds, TweenOptions options) {
  const Vec2 from = target.scale;
  const auto step = [&target, from, scale](float part) { target.scale = from + (scale - from) * part; };
  return AddTween(*this, StepKind::OF_ENGINE, target, seconds, step, std::move(options));
}

Wait Component::Shake(Object& target, float seconds, float strength, TweenOptions options) {
  // It adds to the place and takes that back, so that shakes and moves may overlap.
  const auto step = [&target, strength, rest = target.position, shaken = target.position](float part) mutable {
    rest = target.position == shaken ? rest : target.position - (shaken - rest);
    shaken = rest + Vec2{strength * (1 - part), 0}.Turned(looks.Range(0, 360));
    target.position = shaken;
  };
  options.ease = Ease::LINEAR;
  return AddTween(*this, StepKind::SHAKE, target, seconds, step, std::move(options));
}
