// Phones of one player may have gone on with a save each. He is shown both, and chooses the one to go on with.
#pragma once
#include <string>

#include "engine/objects/component.h"

struct SaveChoice {
  Action accounts, devices;
  Action neither;
};

// A save of a newer version only asks him to update the game.
void AskWhichSave(const std::string& ofAccount, const SaveChoice& choice);
void CloseWhichSave();  // unanswered

// That save, with what he has paid for on this phone, and the gifts of days that only this one has begun.
std::string WithOwnPurchases(const std::string& ofAccount);
