// For who needs an account to go on: the settings open with nothing but the account in them, and close once it is
// linked.
//   LinkAccount([] { OpenUI(UIKey::ARENA); });
#pragma once
#include "engine/objects/component.h"

void LinkAccount(const Action& then = nullptr);

void WithAccount(const Action& then);  // at once, for who is logged in; says so when the server can't be reached
