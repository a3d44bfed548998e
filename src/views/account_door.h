// For who needs an account to go on: the settings open with nothing but the account in them.
//   LinkAccount([] { OpenUI(UIKey::ARENA); });
#pragma once
#include "engine/objects/component.h"

void LinkAccount(const Action& then = nullptr);  // once it is linked, in the place of the settings
