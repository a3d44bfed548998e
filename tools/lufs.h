// How loud a recording is, in LUFS, as ITU-R BS.1770 defines it for broadcasts and the stores recommend for games.
#pragma once
#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/sound/samples.h"

class SecondOrderFilter {
public:
  // Lets pass what lies above: the steepness of its edge is its quality.
  static SecondOrderFilter Above(double hertz, double quality) {
    const double k = std::tan(std::numbers::pi * hertz / kSampleRate), a0 = 1 + k / quality + k * k;
    return {1 / a0, -2 / a0, 1 / a0, 2 * (k * k - 1) / a0, (1 - k / quality + k * k) / a0};
  }
  // Lifts what lies above.
  static SecondOrderFilter Shelf(double hertz, double quality, double decibels) {
    const double k = std::tan(std::numbers::pi * hertz / kSampleRate), a0 = 1 + k / quality + k * k;
    const double high = std::pow(10, decibels / 20), band = std::pow(high, 0.4996667741545416);
    return {(high + band * k / quality + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / quality + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / quality + k * k) / a0};
  }
  double Pass(double in) {
    const double out = b0 * in + state[0];
    state[0] = b1 * in - a1 * out + state[1];
    state[1] = b2 * in - a2 * out;
    return out;
  }

private:
  SecondOrderFilter(double b0, double b1, double b2, double a1, double a2) : b0(b0), b1(b1), b2(b2), a1(a1), a2(a2) {}
  double b0, b1, b2, a1, a2;
  double state[2]{};
};

struct MeasuredLoudness {
  double whole = -100;    // without its quiet parts
  double loudest = -100;  // 0.4 seconds of it
};

// `isPhone` leaves out what lies below 400 Hz, as a phone's speaker does.
inline MeasuredLoudness MeasureLufs(const Samples& samples, bool isPhone) {
  constexpr std::size_t kStep = kSampleRate / 10, kBlock = 4;
  std::vector<double> steps(std::max(samples.size() / kStep, kBlock));  // what is shorter is silent afterwards
  for (const auto side : {&StereoSample::left, &StereoSample::right}) {
    std::vector<SecondOrderFilter> filters{
        SecondOrderFilter::Shelf(1681.974450955533, 0.7071752369554196, 3.999843853973347),
        SecondOrderFilter::Above(38.13547087602444, 0.5003270373238773)};
    if (isPhone)
      for (const double quality : {0.5412, 1.3066}) filters.push_back(SecondOrderFilter::Above(400, quality));
    for (std::size_t i = 0; i < std::min(samples.size(), steps.size() * kStep); ++i) {
      double sample = double(samples[i].*side) / 32768;
      for (SecondOrderFilter& filter : filters) sample = filter.Pass(sample);
      steps[i / kStep] += sample * sample / kStep;
    }
  }
  const auto lufs = [](double energy) { return -0.691 + 10 * std::log10(std::max(energy, 1e-10)); };
  std::vector<double> blocks;
  for (std::size_t i = 0; i + kBlock <= steps.size(); ++i)
    blocks.push_back((steps[i] + steps[i + 1] + steps[i + 2] + steps[i + 3]) / kBlock);
  const auto meanAbove = [&](double gate) {
    double sum = 0, count = 0;
    for (const double block : blocks)
      if (lufs(block) > gate) sum += block, ++count;
    return count > 0 ? sum / count : 0;
  };
  return {lufs(meanAbove(lufs(meanAbove(-70)) - 10)), lufs(*std::ranges::max_element(blocks))};
}
