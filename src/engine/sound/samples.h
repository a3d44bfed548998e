// A sound ready to be heard.
#pragma once
#include <cstdint>
#include <vector>

inline constexpr int kSampleRate = 44100;

struct StereoSample {
  std::int16_t left = 0, right = 0;
};
using Samples = std::vector<StereoSample>;
