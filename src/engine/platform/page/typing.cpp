// A phone's keyboard, with its suggestions and its ways to paste, writes into a line of the page. The field in the game
// follows that.
#include <emscripten.h>

#include "engine/ui/input_field.h"

extern "C" {
EMSCRIPTEN_KEEPALIVE const char* FieldText() {  // none while nothing is being typed
  const Ref<InputField> field = FocusedField();
  return field ? field->Value().c_str() : nullptr;
}
EMSCRIPTEN_KEEPALIVE bool IsFieldForNumbers() { return FocusedField()->kind == InputKind::NUMBER; }
EMSCRIPTEN_KEEPALIVE void TakeFieldText(const char* text) { ReplaceText(text); }
EMSCRIPTEN_KEEPALIVE void EnterField() { PressEditKey(EditKey::ENTER); }
EMSCRIPTEN_KEEPALIVE void LeaveField() {
  if (const Ref<InputField> field = FocusedField()) field->EndFocus();
}
EMSCRIPTEN_KEEPALIVE void GoBack() { PressBack(); }
}
