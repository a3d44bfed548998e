#include "core/ui/animation_popup_ui.h"

#include <algorithm>
#include <utility>

#include "core/ui/base_ui.h"
#include "core/ui/ui_manager.h"
#include "engine/draw/view.h"
#include "engine/draw/wide_screen.h"
#include "engine/objects/model.h"
#include "engine/ui/costs.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/places.h"

COMPONENT(AnimationPopupUI)

namespace {
constexpr float kOpenScale = .2f, kOpenFade = .3f;
constexpr float kCloseScale = .3f, kCloseFade = .2f;
constexpr Vec2 kWholeScreen{2000, 4000};
constexpr float kAround = 20;  // canvas units above and below a panel, for what looks over its edge
}  // namespace

void AnimationPopupUI::OnCreate() {
  screen = object.FindAbove<BaseUI>();
  if (screen && !screen->mainView) screen->mainView = *this;
  if (!openEase) return;
  Object& faded = screen ? screen->object : object;  // with the dimmed ground behind the panel
  Group* group = faded.Find<Group>();
  canvasGroup = group ? *group : faded.Add<Group>();
}

void AnimationPopupUI::OnEnable() {
  if (const Ref<UIManager> screens = UIManager::Instance()) screens->LetToastGiveWay();
  aside = 0;
  FitScreen();
  if (openEase) {
    object.scale = {size, size};
    aside = WayFromFinger();
  }
  PlayAnimationOpen();
}

float AnimationPopupUI::RoomToMove() const {
  return (View::Height() - 2 * kAround - object.Get<Image>().size.y * size) / 2;
}

float AnimationPopupUI::WayFromFinger() const {
  constexpr float kFingertip = 50, kStep = 10;
  if (!object.Find<Image>()) return 0;
  const Vec2 finger = PlaceOn(*object.Parent(), LastTouch());
  std::vector<Box> prices;
  for (const Costs* price : object.FindBelow<Costs>())
    if (price->areMoney) prices.push_back(RoomOf(price->object, *object.Parent()));
  const auto isClear = [&](float way) {
    return std::ranges::none_of(prices, [&](const Box& price) {
      return finger.x > price.low.x - kFingertip && finger.x < price.high.x + kFingertip &&
             finger.y > price.low.y + way - kFingertip && finger.y < price.high.y + way + kFingertip;
    });
  };
  for (float way = 0; way <= RoomToMove() + std::abs(object.position.y); way += kStep)
    for (const float tried : {way, -way})
      if (std::abs(object.position.y + tried) <= RoomToMove() && isClear(tried)) return tried;
  return 0;  // a window full of prices
}

void AnimationPopupUI::FitScreen() {
  const Image* panel = object.Find<Image>();
  if (!panel) return;
  const float before =
      std::exchange(size, std::min(WideScreen::RoomForWindows(), (View::Height() - 2 * kAround) / panel->size.y));
  if (size != before) object.scale = object.scale * (size / before);
  const float way = RoomToMove(), meant = object.position.y - moved;
  moved = std::clamp(meant + aside, -way, way) - meant;
  object.position.y = meant + moved;
}

void AnimationPopupUI::OnDisable() {
  isClosing = false;
  if (inputStop) inputStop->Destroy();
}

void AnimationPopupUI::ScaleAndFade(float to, Motion scaling, Motion fading, Action done) {
  const int mine = ++animations;
  const auto scale = [=, this, from = object.scale.x](float part) {
    if (mine == animations) object.scale = Vec2{1, 1} * (from + (to * size - from) * part);
  };
  const auto fade = [=, this, from = canvasGroup->alpha](float part) {
    if (mine == animations) canvasGroup->alpha = from + (to - from) * part;
  };
  Animate(object, fading.seconds, fade, {.ease = fading.ease, .realTime = true});
  Animate(object, scaling.seconds, scale, {.ease = scaling.ease, .done = std::move(done), .realTime = true});
}

void AnimationPopupUI::PlayAnimationOpen() {
  if (!openEase) return;
  canvasGroup->alpha = 0;
  object.scale = {};
  ScaleAndFade(1, {kOpenScale, *openEase}, {kOpenFade, Ease::OUT_CUBIC});
}

void AnimationPopupUI::PlayAnimationClose(Action done) {
  if (!closeEase || !canvasGroup) return done();
  isClosing = true;
  inputStop = Object::Create("closing", &canvasGroup->object);
  Area& area = inputStop->Add<Area>();
  area.size = kWholeScreen;
  area.tint.a = 0;
  ScaleAndFade(0, {kCloseScale, *closeEase}, {kCloseFade, Ease::IN_QUAD}, std::move(done));
}
