// For who needs an account to go on: the settings open with nothing but the account in them, and close once it is
// linked.
//   LinkAccount([] { OpenUI(UIKey::ARENA); });
#pragma once
#include "engine/objects/component.h"

void LinkAccount(const Action& then = nullptr);

// Who has none links one first. Says so when the server can't be reached.
void WithAccount(const Action& then);
