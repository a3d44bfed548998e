#include "core/ui/popup_toast_message.h"

COMPONENT(PopupToastMessage)

namespace {
constexpr float kMargin = 44, kHeight = 84;  // of one line
}

void PopupToastMessage::Show(const std::string& content) {
  textContent->text = content;
  const Vec2 size = textContent->Size();
  ground->size = {size.x + kMargin * 2, std::max(kHeight, size.y + kMargin)};
  object.Hide();  // begins its clip anew, which also hides it at the end
  object.Show();
}
