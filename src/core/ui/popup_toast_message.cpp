#include "core/ui/popup_toast_message.h"

COMPONENT(PopupToastMessage)

namespace {
constexpr float kMargin = 44;
}

void PopupToastMessage::Show(const std::string& content) {
  textContent->text = content;
  ground->size.x = textContent->Size().x + kMargin * 2;
  object.Hide();  // begins its clip anew, which also hides it at the end
  object.Show();
}
