// What buttons do without code of their own:
//   { "name": "btSettings", "use": "cells/icon_button", "OpensScreen": { "key": "ui_settings" } }
//   { "name": "btClose", "use": "cells/close" }           has a ClosesScreen
//   { "name": "btClaim", "use": "cells/button", "TellsWhyOff": { "text": "Nothing to claim now" } }
//   { "name": "tabDaily", "use": "cells/tab", "ShowsPart": { "part": "viewDaily" } }
//   { "name": "waysOn", "ComesWhenFree": {}, "children": [ { "name": "btHome", ...
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"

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
  float after = 0;        // real seconds since it showed
  bool isAround = false;  // it lies around the window
  std::string sound;      // heard only when the screen may close
  FIELDS(after, isAround, sound)
  void OnEnable() override { since = Time::real; }
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (Time::real < since + double(after)) return;
      if (isAround && UIManager::Instance()->AreTooltipsThere()) return;
      BaseUI* screen = object.FindAbove<BaseUI>();
      if (!screen) return;
      if (screen->isBackable) PlayWidgetSound(sound);
      screen->Back();
    });
  }

private:
  double since = 0;
};
COMPONENT(ClosesScreen)

class TellsWhyOff : public Component {
public:
  std::string text;
  FIELDS(text)
  void OnCreate() override {
    object.Get<Button>().refused.Connect(*this, [this] { UIManager::Instance()->ShowToastMessage(text); });
  }
};
COMPONENT(TellsWhyOff)

// On a toggle: the screen's part of that name shows while it is on.
class ShowsPart : public Component {
public:
  std::string part;
  FIELDS(part)
  void OnCreate() override {
    Toggle& tab = object.Get<Toggle>();
    tab.changed.Connect(*this, [this](bool isOn) { Show(isOn); });
    Show(tab.IsOn());
  }

private:
  void Show(bool isOn) { object.FindAbove<BaseUI>()->object.Part(part).SetShown(isOn); }
};
COMPONENT(ShowsPart)

// For buttons above which an offer or a new level may open by itself: none shines before it hears fingers.
class ComesWhenFree : public Component {
public:
  void OnEnable() override { Start(Come()); }

private:
  Routine Come() {
    Group* group = object.Find<Group>();
    if (!group) group = &object.Add<Group>();
    group->alpha = 0;
    do co_await NextFrame();
    while (UIManager::Instance()->IsBlocked());
    group->alpha = 1;
  }
};
COMPONENT(ComesWhenFree)

// For scenes in which the phone's back key does nothing else.
class BackClosesScreens : public Component {
public:
  void OnCreate() override {
    BackPressed().Connect(*this, [] { UIManager::Instance()->Back(); });
  }
};
COMPONENT(BackClosesScreens)
}  // namespace
