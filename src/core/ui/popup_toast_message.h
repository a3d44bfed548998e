// A line that rises, stays until it can be read and goes. A new one takes its place.
#pragma once
#include "core/ui/base_ui.h"

class PopupToastMessage : public BaseUI {
public:
  void Show(const std::string& content);

  FIELDS_OF(BaseUI, line, ground, textContent)

private:
  Ref<Object> line;
  Ref<Image> ground;
  Ref<Text> textContent;

  Routine Tell();
};
