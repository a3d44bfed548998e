// What a VIP level gives for as long as the player has it: a line for each benefit, in his language.
#pragma once
#include <string>

std::string GetVipDescription(int vipLevel);
