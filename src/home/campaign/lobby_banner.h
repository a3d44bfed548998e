// An event's banner on the campaign tab. It lies hidden in the tab's layout until the server has told when its event
// is. Each showing of the tab asks it anew; it has no clock of its own.
#pragma once
#include "core/event_dispatcher.h"
#include "engine/engine.h"

class LobbyBanner : public Component {
public:
  void OnEnable() override {
    Listen(EventID::ChangeLanguage, *this, [this] { CheckAvailable(); });
  }
  virtual bool CheckAvailable() = 0;  // shows or hides it and writes its countdown; true when it shows
};
