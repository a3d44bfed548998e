// Explains a mode, point by point:
//   { "name": "guide", "use": "cells/popup_guide", "shown": false, "PopupGuide": { "lines": ["Flip two cards.", "..."]
//   } }
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"

namespace {
class PopupGuide : public BaseUI {
public:
  FIELDS_OF(BaseUI, lines, isNumbered, btClose, btBackground, txGuide)

  void OnCreate() override {
    for (const Ref<Button>& button : {btClose, btBackground}) button->clicked.Connect(*this, [this] { Back(); });
    int number = 0;
    for (const std::string& line : lines) {
      if (line.empty()) continue;
      if (!txGuide->text.empty()) txGuide->text += "\n\n";
      txGuide->text += isNumbered ? Format("{0}. {1}", ++number, Localize(line)) : "• " + Localize(line);
    }
  }

private:
  std::vector<std::string> lines;
  bool isNumbered = false;
  Ref<Button> btClose, btBackground;
  Ref<Text> txGuide;
};
COMPONENT(PopupGuide)
}  // namespace
