#include "engine/sound/loudness.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/samples.h"

namespace {
constexpr std::size_t kMeasuredPiece = kSampleRate / 20;  // the ear adds up what arrives within a fifth of a second
constexpr std::size_t kPiecesHeard = 4;

double Step(double in, double b0, double b1, double b2, double a1, double a2, double (&state)[2]) {
  const double out = b0 * in + state[0];
  state[0] = b1 * in - a1 * out + state[1];
  state[1] = b2 * in - a2 * out;
  return out;
}
}  // namespace

// The head lifts high tones (as in ITU-R BS.1770), and a phone's speaker loses what lies below 150 Hz. Both filters are
// for 44,100 samples a second.
double Ear::Hear(double in) {
  const double head = Step(in, 1.53084123, -2.65098000, 1.16907908, -1.66365511, 0.71259543, headState);
  return Step(head, 0.98500137, -1.97000274, 0.98500137, -1.96977775, 0.97022768, speakerState);
}

float Loudness(const std::vector<float>& left, const std::vector<float>& right) {
  std::vector<double> pieces(left.size() / kMeasuredPiece + kPiecesHeard);
  Ear leftEar, rightEar;
  for (std::size_t i = 0; i < left.size(); ++i) {
    const double l = leftEar.Hear(left[i]), r = rightEar.Hear(right[i]);
    pieces[i / kMeasuredPiece] += l * l + r * r;
  }
  std::vector<double> heard;
  for (std::size_t i = 0; i + kPiecesHeard <= pieces.size(); ++i) {
    double energy = 0;
    for (std::size_t k = 0; k < kPiecesHeard; ++k) energy += pieces[i + k];
    heard.push_back(energy / double(kPiecesHeard * kMeasuredPiece));
  }
  const double strong = *std::max_element(heard.begin(), heard.end()) / 10;
  double sum = 0;
  int count = 0;
  for (const double energy : heard) {
    if (energy >= strong) sum += energy, ++count;
  }
  return sum > 0 ? float(10 * std::log10(sum / count)) : -100;
}
