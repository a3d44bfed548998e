#include "core/ui/popup_toast_message.h"

COMPONENT(PopupToastMessage)

void PopupToastMessage::Show(const std::string& content) {
  textContent->text = content;
  object.Hide();  // begins its clip anew, which also hides it at the end
  object.Show();
}
