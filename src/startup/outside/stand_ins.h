// Stand-ins for the services outside the game, as long as none of them is there: the social network, ads, translation,
// the phone's store. They succeed, refuse, come late or stay silent as stand_in_answer.h tells.
#pragma once
#include <filesystem>
#include <string>

// In the folder they keep what such services know at the next start: who is logged in, what was bought.
// A person who is named has the same account whenever he links one; else each new account is another one.
void UseStandIns(const std::filesystem::path& folder, const std::string& person);
void EndStandIns();
