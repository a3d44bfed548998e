#include "core/ui/popup_toast_message.h"

#include "core/scenes.h"
#include "core/ui/animation_popup_ui.h"
#include "core/ui/clear_height.h"
#include "engine/animation/clips.h"
#include "engine/ui/input.h"
#include "engine/ui/places.h"

COMPONENT(PopupToastMessage)

namespace {
constexpr Vec2 kMargin{26, 9};

bool IsSomethingClosing() {
  return std::ranges::any_of(RootObjects(), [](const Object* root) {
    return std::ranges::any_of(root->FindBelow<AnimationPopupUI>(),
                               [](const AnimationPopupUI* panel) { return panel->IsClosing(); });
  });
}

// Near the finger, which looks for an answer, but not under it. What a player has stands at the upper edge, and the
// ways to other screens at the lower one.
float FindHeight(const Object& toast, Vec2 size) {
  constexpr float kFingertip = 60, kAtEdges = 150;
  const float finger = PlaceOn(toast, LastTouch()).y;
  return FindClearHeight(toast, {.half = size * .5f,
                                 .fromEdge = kAtEdges + size.y / 2,
                                 .keepLow = finger - kFingertip,
                                 .keepHigh = finger + kFingertip})
      .value_or(0);
}

// The clip alone shows a line long enough for a few words.
float TimeToReadOn(Vec2 text) {
  constexpr float kLine = 33, kReadInASecond = 170, kClip = 1.4f, kLongest = 3;
  return std::clamp(text.x * text.y / kLine / kReadInASecond - kClip, 0.f, kLongest);
}
}  // namespace

void PopupToastMessage::OnCreate() {
  FingerReleased().Connect(*this, [this](const Finger&) { touched = Time::real; });
  FingerPressed().Connect(*this, [this](const Finger&) {
    // He goes on: over the next hero or in another tab it would make no sense. In a battle he never stops touching.
    if (isAnswer && !IsInBattle()) GiveWay();
  });
}

// Else it tells of something that happened by itself.
bool PopupToastMessage::ComesFromTouch() const {
  constexpr double kJustNow = 1;
  return IsTouched() || (touched >= 0 && Time::real - touched < kJustNow);
}

void PopupToastMessage::Show(const std::string& content) {
  textContent->text = content;
  hasRisen = false;
  ground->size = textContent->Size() + kMargin * 2;
  object.Hide();  // begins its clip anew, which also hides it at the end
  object.Show();
  Start(Tell());
}

void PopupToastMessage::GiveWay() {
  if (hasRisen) object.Hide();
}

Routine PopupToastMessage::Tell() {
  constexpr float kRise = .3f, kWay = .4f;
  constexpr float kOwnWindow = .55f;  // what opens before belongs to the message, as a shop to "Insufficient resources"
  const Ref<Clips> clips = object.Get<Clips>();
  clips->Hold(true);  // at its beginning nothing is seen
  co_await EndOfFrame();
  isAnswer = ComesFromTouch();
  while (IsSomethingClosing()) co_await NextFrame();  // he reads it on what shows then
  const float place = FindHeight(object, ground->size);
  line->position.y = isAnswer ? PlaceOn(object, LastTouch()).y : place;  // leads his eyes to where it can be read
  MoveLocal(*line, {0, place}, kWay, {.ease = Ease::IN_OUT_QUAD, .realTime = true});
  clips->Hold(false);
  AfterReal(kOwnWindow, [this] { hasRisen = true; });
  co_await RealSeconds(kRise);
  clips->Hold(true);
  co_await RealSeconds(TimeToReadOn(textContent->Size()));
  clips->Hold(false);
}
