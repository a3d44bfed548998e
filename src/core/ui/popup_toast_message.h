// A line that rises, stays until it can be read and goes. A new one takes its place.
#pragma once
#include "core/ui/base_ui.h"

class PopupToastMessage : public BaseUI {
public:
  void Show(const std::string& content);
  void GiveWay();  // to what he sees next: it would cover its text. What is said with an opening stays.

  FIELDS_OF(BaseUI, line, ground, textContent)
  void OnCreate() override;

private:
  Ref<Object> line;
  Ref<Image> ground;
  Ref<Text> textContent;
  bool hasRisen = false, isAnswer = false;
  double touched = -1;  // real time of the last release

  bool ComesFromTouch() const;
  Routine Tell();
};
