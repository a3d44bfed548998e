// An event's banner on the campaign tab. It lies hidden in the tab's layout until the server has told when its event
// is. The tab asks it anew every second; it has no clock of its own.
#pragma once
#include "engine/engine.h"

class LobbyBanner : public Component {
public:
  virtual bool CheckAvailable() = 0;  // shows or hides it and writes its countdown; true when it shows
};
