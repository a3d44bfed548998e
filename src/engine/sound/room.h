// The room in which a sound is heard: throws back what is played into it, on both sides, for so many seconds.
#pragma once
#include <vector>

void AddRoom(const std::vector<float>& played, float seconds, std::vector<float>& left, std::vector<float>& right);
