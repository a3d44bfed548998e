// How loud a sound seems to the ear, in decibels: its strongest passages count, high tones more than low ones.
#pragma once
#include <vector>

float Loudness(const std::vector<float>& left, const std::vector<float>& right);
