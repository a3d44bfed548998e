// Phones of one player may have gone on with a save each. He is shown both, and chooses the one to go on with.
#pragma once
#include <functional>
#include <string>

#include "engine/objects/component.h"

struct SaveChoice {
  std::function<void(const std::string& wholeSave)> accounts;  // with what he has paid for on this phone
  Action devices;
  Action neither;  // he is told that this phone's save is kept safe no longer
};

// A save of a newer version only asks him to update the game.
void AskWhichSave(const std::string& ofAccount, SaveChoice choice);
