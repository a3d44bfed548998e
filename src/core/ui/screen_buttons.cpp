// Buttons that lead from screen to screen and need no code of their own:
//   { "name": "btSettings", "use": "cells/icon_button", "OpensScreen": { "key": "ui_settings" } }
//   { "name": "btClose", "use": "cells/close" }           has a ClosesScreen
#include "core/ui/ui_manager.h"

namespace {
class OpensScreen : public Component {
public:
  std::string key;
  FIELDS(key)
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] { OpenUI(key); });
  }
};
COMPONENT(OpensScreen)

class ClosesScreen : public Component {
public:
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (BaseUI* screen = object.FindAbove<BaseUI>()) screen->Close();
    });
  }
};
COMPONENT(ClosesScreen)
}  // namespace
