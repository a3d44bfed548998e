// What leads from screen to screen without code of its own:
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

// For scenes in which the phone's back key does nothing else.
class BackClosesScreens : public Component {
public:
  void OnCreate() override {
    BackPressed().Connect(*this, [] { UIManager::Instance()->Back(); });
  }
};
COMPONENT(BackClosesScreens)
}  // namespace
