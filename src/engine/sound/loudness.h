// How loud a sound seems to somebody with a phone, in decibels. Its strongest passages count.
#pragma once
#include <vector>

float Loudness(const std::vector<float>& left, const std::vector<float>& right);
