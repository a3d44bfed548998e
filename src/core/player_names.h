// What players are called.
#pragma once
#include <string>

bool IsValidNickName(const std::string& name);  // 3 to 16 letters, digits, _ and -
std::string GetRandomName();                    // for bots, and for accounts that begin anew
std::string WithoutTags(std::string name);      // a stranger's, for a place in rich text
