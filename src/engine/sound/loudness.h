// How loud a sound seems to somebody with a phone, in decibels. Its strongest passages count.
#pragma once
#include <vector>

// What an ear makes of one side of a sound, sample by sample.
class Ear {
public:
  double Hear(double in);

private:
  double headState[2]{}, speakerState[2]{};
};

float Loudness(const std::vector<float>& left, const std::vector<float>& right);
