#include "engine/ui/input_field.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/draw/frames.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "engine/paint/text_order.h"
#include "engine/ui/image.h"
#include "engine/ui/places.h"

COMPONENT(InputField)

namespace {
constexpr double kBlink = .5;  // seconds
constexpr float kMargin = 4;   // of the text in its window
Ref<InputField> focused;

// What the erase key takes of the letter or picture before the cursor: all of it. But Thai, Arabic and Hebrew letters
// get their marks by keys of their own, and there only the last mark goes.
std::size_t LastTyped(const std::string& value, std::size_t start, std::size_t cursor) {
  std::size_t at = start, last = start;
  const char32_t letter = NextCharacter(value, at);
  const bool hasTypedMarks = letter >= 0x0590 && letter < 0x1100;
  while (hasTypedMarks && at < cursor) last = at, NextCharacter(value, at);
  return last;
}

bool BeginsAtRight(const std::string& value) { return IsFromRight(TextOrder(value).ParagraphLevelAt(0)); }
}  // namespace

bool WantsText() { return bool(focused); }
Ref<InputField> FocusedField() { return focused; }

// At the first showing, or when its value is set before that.
void InputField::FindParts() {
  if (text) return;
  text = object.Part("text").Get<Text>();
  text->isPlain = true;
  text->align = TextAlign::LEFT;
  textHome = text->object.position.x;
  placeholder = object.FindPart("placeholder");
  mark = Object::Create("cursor", text->object.Parent());
  Area& line = mark->Add<Area>();
  line.size = {3, text->Size().y > 0 ? text->Size().y : 30};
  line.tint = Color::Named("gold");
  line.catchesTaps = false;
  value = text->text;
  cursor = value.size();
  Refresh();
}

void InputField::OnEnable() {
  TextTyped().Connect(*this, [this](const std::string& typed) {
    if (HasFocus()) Type(typed);
  });
  TextReplaced().Connect(*this, [this](const std::string& text) {
    if (HasFocus()) SetValue(text);
  });
  EditKeyPressed().Connect(*this, [this](EditKey key) {
    if (HasFocus()) Press(key);
  });
  FingerPressed().Connect(*this, [this](const Finger& finger) {
    if (HasFocus() && FindTouchable(finger.pixel) != this) EndFocus();
  });
}

bool InputField::HasFocus() const { return focused.Get() == this; }

void InputField::Focus() {
  FindParts();
  if (focused && !HasFocus()) focused->EndFocus();
  focused = this;
  blinkStart = Time::real;
  Refresh();
}

void InputField::EndFocus() {
  if (!HasFocus()) return;
  focused = nullptr;
  Refresh();
}

void InputField::OnTap(const Finger& finger) {
  const float x = PlaceOn(text->object, finger.pixel).x;
  const auto cursors = Cursors();
  const auto nearest = std::min_element(cursors.begin(), cursors.end(), [x](const TextCursor& a, const TextCursor& b) {
    return std::abs(a.place.x - x) < std::abs(b.place.x - x);
  });
  cursor = nearest == cursors.end() ? value.size() : nearest->at;
  Focus();
}

// ---- typing
void InputField::SetValue(const std::string& newValue) {
  FindParts();
  const std::string before = std::exchange(value, "");
  value = Accepted(newValue);
  cursor = value.size();
  Refresh();
  if (value != before) changed(value);
}

void InputField::Type(const std::string& typed) {
  const std::string accepted = Accepted(typed);
  if (accepted.empty()) return;
  value.insert(cursor, accepted);
  cursor += accepted.size();
  Refresh();
  changed(value);
}

// What of it may stand here: no line ends, in a number only digits, and no more than the limit.
std::string InputField::Accepted(const std::string& typed) const {
  std::string accepted;
  int room = limit > 0 ? limit - CountCharacters(value) : int(typed.size());
  for (std::size_t at = 0; at < typed.size() && room > 0;) {
    const std::size_t start = at;
    const char32_t character = NextCharacter(typed, at);
    const bool isDigit = character >= '0' && character <= '9';
    if (character < ' ' || character == 0x7F || character == 0xFFFD || IsOrderMark(character)) continue;
    if (kind == InputKind::NUMBER && !isDigit) continue;
    accepted += typed.substr(start, at - start);
    --room;
  }
  return accepted;
}

std::vector<TextCursor> InputField::Cursors() const { return TextCursors(value, text->Look()); }

// Letters with marks and joined emoji count as one step.
std::size_t InputField::CursorBeside(int steps) const {
  const auto cursors = Cursors();
  const auto here = std::find_if(cursors.begin(), cursors.end(), [this](auto& place) { return place.at >= cursor; });
  const std::ptrdiff_t index = std::clamp<std::ptrdiff_t>(here - cursors.begin() + steps, 0, std::ssize(cursors) - 1);
  return cursors.empty() ? 0 : cursors[std::size_t(index)].at;
}

void InputField::Press(EditKey key) {
  const std::string before = value;
  switch (key) {
    case EditKey::ERASE: {
      const std::size_t start = LastTyped(value, CursorBeside(-1), cursor);
      value.erase(start, cursor - start);
      cursor = start;
      break;
    }
    case EditKey::LEFT: cursor = CursorBeside(BeginsAtRight(value) ? 1 : -1); break;
    case EditKey::RIGHT: cursor = CursorBeside(BeginsAtRight(value) ? -1 : 1); break;
    case EditKey::START: cursor = 0; break;
    case EditKey::END: cursor = value.size(); break;
    case EditKey::ENTER: {
      EndFocus();
      return entered(value);
    }
  }
  Refresh();
  if (value != before) changed(value);
}

// ---- looks
void InputField::Refresh() {
  text->text = value;
  blinkStart = Time::real;
  if (placeholder) placeholder->SetShown(value.empty());
  mark->SetShown(HasFocus());

  float x = 0, before = 0;
  for (const TextCursor& place : Cursors()) {
    before = std::exchange(x, place.place.x);
    if (place.at == cursor) break;
  }
  const Window* window = text->object.FindAbove<Window>();
  const float room = window ? window->size.x - 2 * kMargin : 0;
  const float end = room > 0 ? text->Size().x - room : 0;
  if (HasFocus() && end > 0)
    hidden = std::clamp(std::clamp(hidden, x - room, x), 0.f, end);  // the cursor stays in sight
  else
    hidden = BeginsAtRight(value) ? end : 0;
  text->object.position.x = textHome - hidden;
  if (window) text->sight = {hidden - kMargin, hidden + room + kMargin};
  mark->position = text->object.position + Vec2{x < before ? x - 2 : x + 2, 0};
}

void InputField::OnFrame() {
  if (HasFocus()) mark->SetShown(std::fmod(Time::real - blinkStart, 2 * kBlink) < kBlink);
}
