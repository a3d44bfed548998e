// A line to type into. A child with a Text named "text" shows it, one named "placeholder" shows while it is empty; a
// Window around them keeps what is longer inside.
#pragma once
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "engine/ui/touchable.h"

ENUM(InputKind, TEXT, NUMBER)

class InputField : public Touchable {
public:
  Signal<const std::string&> changed;  // by typing or by code
  Signal<const std::string&> entered;  // the enter key, or "done" on a phone
  int limit = 0;                       // characters; 0: any number
  InputKind kind = InputKind::TEXT;
  FIELDS(limit, kind)

  const std::string& Value() const { return value; }
  void SetValue(const std::string& newValue);
  void Type(const std::string& typed);  // at the cursor

  void Focus();  // typing goes here, until another place is tapped
  void EndFocus();
  bool HasFocus() const;

  void OnCreate() override { FindParts(); }
  void OnEnable() override;
  void OnDisable() override { EndFocus(); }
  void OnFrame() override;
  void OnTap(const Finger& finger) override;

private:
  std::string value;
  std::size_t cursor = 0;  // in bytes
  Ref<Text> text;
  Ref<Object> placeholder, mark;
  float textHome = 0;
  float hidden = 0;  // units of the text to the left of its window; below 0 it stands on the right
  double blinkStart = 0;

  void FindParts();
  void Press(EditKey key);
  std::string Accepted(const std::string& typed) const;
  std::vector<TextCursor> Cursors() const;
  std::size_t CursorBeside(int steps) const;
  void Refresh();
};

Ref<InputField> FocusedField();  // none while nothing is being typed
