// Another save takes the place of this one: that of an account, of a gift code, or of a new player.
#pragma once
#include <string>

void GoOnWith(const std::string& wholeSave);  // the title reads and stores it
