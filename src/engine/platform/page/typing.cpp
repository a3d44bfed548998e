// A phone's keyboard, with its suggestions and its ways to paste, writes into a line of the page. The field in the game
// follows that.
#include <emscripten.h>

#include "engine/draw/view.h"
#include "engine/ui/box.h"
#include "engine/ui/input_field.h"
#include "engine/ui/places.h"

extern "C" {
EMSCRIPTEN_KEEPALIVE const char* FieldText() {  // none while nothing is being typed
  const Ref<InputField> field = FocusedField();
  return field ? field->Value().c_str() : nullptr;
}
EMSCRIPTEN_KEEPALIVE bool IsFieldForNumbers() { return FocusedField()->kind == InputKind::NUMBER; }
// Where its lower edge is, as a share of the picture's height from above.
EMSCRIPTEN_KEEPALIVE float FieldEnd() {
  const Object& field = FocusedField()->object;
  const Vec2 below = field.ToWorld({0, BoxOf(field).low.y / field.scale.y}) - field.World();
  return View::ToPixels(WorldBehind(field) + below).y / View::pixels.y;
}
EMSCRIPTEN_KEEPALIVE void TakeFieldText(const char* text) { ReplaceText(text); }
EMSCRIPTEN_KEEPALIVE void EnterField() { PressEditKey(EditKey::ENTER); }
EMSCRIPTEN_KEEPALIVE void LeaveField() {
  if (const Ref<InputField> field = FocusedField()) field->EndFocus();
}
EMSCRIPTEN_KEEPALIVE void GoBack() { PressBack(); }
}
