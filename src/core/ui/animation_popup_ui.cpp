#include "core/ui/animation_popup_ui.h"

#include "core/ui/base_ui.h"
#include "engine/objects/model.h"
#include "engine/ui/image.h"

COMPONENT(AnimationPopupUI)

namespace {
constexpr float kOpenScale = .2f, kOpenFade = .3f;
constexpr float kCloseScale = .3f, kCloseFade = .2f;
constexpr Vec2 kWholeScreen{2000, 4000};
}  // namespace

void AnimationPopupUI::OnCreate() {
  screen = object.FindAbove<BaseUI>();
  if (screen && !screen->mainView) screen->mainView = *this;
  if (!openEase) return;
  Object& faded = screen ? screen->object : object;  // with the dimmed ground behind the panel
  Group* group = faded.Find<Group>();
  canvasGroup = group ? *group : faded.Add<Group>();
}

void AnimationPopupUI::OnEnable() { PlayAnimationOpen(); }

void AnimationPopupUI::OnDisable() {
  isClosing = false;
  if (inputStop) inputStop->Destroy();
}

void AnimationPopupUI::ScaleAndFade(float to, float scaleSeconds, float fadeSeconds, Ease ease, Action done) {
  const int mine = ++animations;
  const auto move = [=, this](float seconds, Ease curve, float from, std::function<void(float)> set, Action then) {
    const auto step = [=, this](float part) {
      if (mine == animations) set(from + (to - from) * part);
    };
    Animate(object, seconds, step, {.ease = curve, .done = std::move(then), .realTime = true});
  };
  move(fadeSeconds, Ease::OUT_QUAD, canvasGroup->alpha, [this](float alpha) { canvasGroup->alpha = alpha; }, nullptr);
  move(scaleSeconds, ease, object.scale.x, [this](float scale) { object.scale = {scale, scale}; }, std::move(done));
}

void AnimationPopupUI::PlayAnimationOpen() {
  if (!openEase) return;
  canvasGroup->alpha = 0;
  object.scale = {};
  ScaleAndFade(1, kOpenScale, kOpenFade, *openEase);
}

void AnimationPopupUI::PlayAnimationClose(Action done) {
  if (!closeEase || !canvasGroup) return done();
  isClosing = true;
  inputStop = Object::Create("closing", &canvasGroup->object);
  Area& area = inputStop->Add<Area>();
  area.size = kWholeScreen;
  area.tint.a = 0;
  ScaleAndFade(0, kCloseScale, kCloseFade, *closeEase, std::move(done));
}
