#include "engine/ui/input.h"

#include <vector>

#include "engine/ui/fingers.h"

namespace {
using InputEvent = std::function<void()>;
std::vector<InputEvent> waiting;

struct BackKey {
  Lease lease;
  std::function<void()> pressed;
};
std::vector<BackKey> takenBackKeys;  // the last one lies on top

template <class... News>
Signal<News...>& NewSignal() {  // lives as long as the program: listeners may end after everything else
  return *new Signal<News...>;
}
}  // namespace

void TouchDown(Vec2 pixel, int finger) {
  waiting.push_back([=] { PutFinger(finger, pixel); });
}
void TouchMove(Vec2 pixel, int finger) {
  waiting.push_back([=] { MoveFinger(finger, pixel); });
}
void TouchUp(Vec2 pixel, int finger) {
  waiting.push_back([=] { LiftFinger(finger, pixel); });
}
void TurnWheel(Vec2 pixel, float steps) {
  waiting.push_back([=] {
    for (Touchable* touchable = FindTouchable(pixel); touchable; touchable = TouchableOn(touchable->object.Parent()))
      if (touchable->OnWheel(steps)) return;
  });
}
void PressBack() {
  waiting.push_back([] {
    std::erase_if(takenBackKeys, [](const BackKey& taken) { return !taken.lease.Valid(); });
    if (takenBackKeys.empty()) return BackPressed()();
    const std::function<void()> pressed = takenBackKeys.back().pressed;  // it may end this one
    pressed();
  });
}
void TakeBackKey(Component& by, std::function<void()> pressed) {
  takenBackKeys.push_back({Lease(by, Lease::HIDDEN), std::move(pressed)});
}
void TypeText(const std::string& text) {
  waiting.push_back([text] { TextTyped()(text); });
}
void PressEditKey(EditKey key) {
  waiting.push_back([key] { EditKeyPressed()(key); });
}
void ReplaceText(const std::string& text) {
  waiting.push_back([text] { TextReplaced()(text); });
}
void LeaveApp() {
  waiting.push_back([] {
    LoseFingers();
    AppLeft()();
  });
}
void ReturnToApp() {
  waiting.push_back([] { AppReturned()(); });
}

void TellInput() {
  for (const InputEvent& event : std::exchange(waiting, {})) event();
}

Signal<>& BackPressed() {
  static auto& signal = NewSignal<>();
  return signal;
}
Signal<>& AppLeft() {
  static auto& signal = NewSignal<>();
  return signal;
}
Signal<>& AppReturned() {
  static auto& signal = NewSignal<>();
  return signal;
}
Signal<const Finger&>& FingerPressed() {
  static auto& signal = NewSignal<const Finger&>();
  return signal;
}
Signal<const Finger&>& FingerReleased() {
  static auto& signal = NewSignal<const Finger&>();
  return signal;
}
Signal<const std::string&>& TextTyped() {
  static auto& signal = NewSignal<const std::string&>();
  return signal;
}
Signal<const std::string&>& TextReplaced() {
  static auto& signal = NewSignal<const std::string&>();
  return signal;
}
Signal<EditKey>& EditKeyPressed() {
  static auto& signal = NewSignal<EditKey>();
  return signal;
}
