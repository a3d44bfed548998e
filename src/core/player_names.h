// What players are called.
#pragma once
#include <string>

bool IsValidNickName(const std::string& name);  // 3 to 16 letters, digits, _ and -
std::string GetRandomName();                    // for bots, and for accounts that begin anew
