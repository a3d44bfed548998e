#include "core/ui/popup_toast_message.h"

#include "core/ui/ui_manager.h"
#include "engine/animation/clips.h"

COMPONENT(PopupToastMessage)

namespace {
constexpr Vec2 kMargin{26, 9};

// On what a player watches at the screen's upper edge: messages leave it free, unless a screen lies over it.
//   "MessagesBelow": { "height": 526 }
class MessagesBelow : public Component {
public:
  float height = 0;  // above the middle of a usual screen
  FIELDS(height)
};
COMPONENT(MessagesBelow)

float Top() {  // it grows downwards from there
  constexpr float kTop = 636;
  const MessagesBelow* watched = UIManager::Instance()->CanBack() ? nullptr : FindShown<MessagesBelow>();
  return watched ? watched->height : kTop;
}

// The clip alone shows a line long enough for a few words.
float TimeToReadOn(Vec2 text) {
  constexpr float kLine = 33, kReadInASecond = 170, kClip = 1.4f, kLongest = 3;
  return std::clamp(text.x * text.y / kLine / kReadInASecond - kClip, 0.f, kLongest);
}
}  // namespace

void PopupToastMessage::Show(const std::string& content) {
  textContent->text = content;
  const Vec2 size = textContent->Size();
  ground->size = size + kMargin * 2;
  const float top = Top();
  for (Object* part : {&ground->object, &textContent->object}) part->position.y = top - ground->size.y / 2;
  object.Hide();  // begins its clip anew, which also hides it at the end
  object.Show();
  Start(StayFor(TimeToReadOn(size)));
}

Routine PopupToastMessage::StayFor(float seconds) {
  constexpr float kRise = .3f;
  const Ref<Clips> clips = object.Get<Clips>();
  co_await RealSeconds(kRise);
  clips->Hold(true);
  co_await RealSeconds(seconds);
  clips->Hold(false);
}
