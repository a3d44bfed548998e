#include "core/ui/popup_waiting.h"

#include "engine/objects/model.h"

COMPONENT(PopupWaiting)

void PopupWaiting::Show(int timeOut) {
  object.Hide();  // ends the delays of an earlier wait
  panel->Hide();
  object.Show();
  AfterReal(kUnseen, [this] { panel->Show(); });
  AfterReal(kUnseen + float(timeOut), [this] { Close(); });
}
