/*
 * Computes the samples of one note, in blocks of 32. Tone writes the raw wave and mixes noise into
 * it, Filter then takes away part of its spectrum, and Strength shapes its loudness sample by
 * sample. A plucked string is instead made whole by Pluck before the blocks begin, and only
 * filtered and shaped in them. Tone and Filter carry their phases and states from block to block,
 * so blocks must run in order, each once.
 */
#include "engine/sound/instrument.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/sound/samples.h"

namespace {
constexpr float kPi = std::numbers::pi_v<float>;
constexpr int kBlock = 32;  // samples for which pitch and filter stand still

float Fade(float share) {  // 1 to 0, falling like something struck
  const float rest = 1 - std::min(share, 1.f);
  return rest * rest * rest * rest;
}

// ---- Waves. A phase runs from 0 to 1.
float Wrap(float phase) {
  // Without the 64 a negative phase would stay negative: -0.25 becomes 63.75 and so 0.75. Phases
  // must lie above -64.
  const float above = phase + 64;  // the cast rounds towards 0
  return above - float(int(above));
}

float Sine(float phase) {  // within a thousandth, and several times faster than std::sin
  const float x = phase - 0.5f;
  const float y = x * (16 * std::abs(x) - 8);
  return y + 0.225f * (y * std::abs(y) - y);
}

// Within one step of the jump a parabola is taken off, so that the saw passes through 0 there
// instead of leaping from 1 to -1. At phase 0 this gives -1, and Saw returns -1 + 1 = 0; just
// before phase 1 it gives nearly 1, and Saw returns nearly 0.
float Edge(float phase, float step) {  // rounds the jump of a saw, which would whistle above the highest pitch
  if (phase < step) {
    const float x = phase / step - 1;
    return -x * x;
  }
  if (phase > 1 - step) {
    const float x = (phase - 1) / step + 1;
    return x * x;
  }
  return 0;
}

float Saw(float phase, float step) { return 2 * phase - 1 - Edge(phase, step); }

float WaveAt(SoundWave wave, float phase, float step) {
  switch (wave) {
    case SoundWave::TRIANGLE: return 1 - 4 * std::abs(Wrap(phase + 0.25f) - 0.5f);
    case SoundWave::SAW: return Saw(phase, step);
    // Two saws half a wave apart leave a square: at phase 0.25 that is -0.5 - 0.5 = -1, at 0.75 it
    // is 0.5 + 0.5 = 1. Both jumps are rounded by Edge.
    case SoundWave::SQUARE: return Saw(phase, step) - Saw(Wrap(phase + 0.5f), step);
    default: return Sine(phase);
  }
}

// ---- The tone of a note, before its filter and its envelope
class Tone {
public:
  Tone(const SoundLayer& layer, float hertz, Random& random) : layer(layer), hertz(hertz), random(random) {}

  void Add(float* samples, int count, float time) {
    // The share of a wave that passes in one sample. Below 0.5 the two rounded zones of Edge can't
    // overlap.
    const float step = std::min(Pitch(time) / kSampleRate, 0.45f);
    if (layer.wave != SoundWave::NOISE) AddWave(samples, count, time, step);
    const float noise = layer.wave == SoundWave::NOISE ? 1 : layer.breath;
    if (noise <= 0) return;
    // Breath of 0.25 leaves three quarters of the tone. For NOISE the share is 1 and nothing of
    // the old content is left.
    for (int i = 0; i < count; ++i) samples[i] = samples[i] * (1 - noise) + noise * random.Range(-1, 1);
  }

private:
  float Pitch(float time) const {
    float semitones = layer.slide * std::min(time / std::max(layer.slideTime, 0.001f), 1.f);
    // Vibrato sets in after 0.15 seconds and is full at 0.55; at 0.35 it has half its depth.
    const float grown = std::clamp((time - 0.15f) / 0.4f, 0.f, 1.f);
    if (layer.vibrato > 0) semitones += layer.vibrato * grown * std::sin(2 * kPi * 5.5f * time);
    return hertz * std::exp2(semitones / 12);
  }

  void AddWave(float* samples, int count, float time, float step) {
    if (layer.bell > 0) {
      // Dividing by 2 pi turns radians into shares of a wave, which is what phases count in.
      const float depth = layer.bell * Fade(time / std::max(layer.bellDecay, 0.001f)) / (2 * kPi);
      const float bellStep = step * layer.bellRatio;
      for (int i = 0; i < count; ++i) {
        const float bend = depth * Sine(Wrap(bellPhase + float(i) * bellStep));
        samples[i] = WaveAt(layer.wave, Wrap(phase + float(i) * step + bend), step);
      }
      bellPhase = Wrap(bellPhase + float(count) * bellStep);
    } else {
      for (int i = 0; i < count; ++i) samples[i] = WaveAt(layer.wave, Wrap(phase + float(i) * step), step);
    }
    // The next block goes on from here, perhaps at another pitch; starting from 0 would click at
    // each block.
    phase = Wrap(phase + float(count) * step);
  }

  const SoundLayer& layer;
  float hertz;
  Random& random;
  float phase = 0, bellPhase = 0;
};

// A plucked string: a burst of noise runs round a loop as long as one wave and is worn smooth on its way.
void Pluck(std::vector<float>& samples, float hertz, float decay, Random& random) {
  // At 44,100 samples a second, 441 hertz needs 100 samples, less the half: 99.5. The loop then
  // holds 99, the part is 0.5 and the all-pass coefficient 1/3. Rounding to whole samples instead
  // would put high notes out of tune.
  const float period = kSampleRate / std::clamp(hertz, 30.f, 5000.f) - 0.5f;  // smoothing takes half a sample
  const std::size_t whole = std::size_t(period - 0.1f);                       // a part near 0 would ring by itself
  const float part = period - float(whole);
  const float bend = (1 - part) / (1 + part);  // an all-pass filter for the part of a sample
  // What one trip round the loop leaves, chosen so that after twice `decay` seconds a thousandth
  // remains. Averaging neighbours wears high tones down faster still.
  const float loss = std::pow(0.001f, period / (float(kSampleRate) * 2 * decay));
  std::vector<float> string(whole);
  float smooth = 0;
  for (float& at : string) at = smooth += 0.5f * (random.Range(-1, 1) - smooth);
  float before = 0, passedIn = 0, passedOut = 0;
  std::size_t place = 0;
  for (float& sample : samples) {
    const float now = string[place];
    const float worn = loss * 0.5f * (now + before);
    before = now;
    passedOut = bend * (worn - passedOut) + passedIn;
    passedIn = worn;
    string[place] = passedOut;
    sample = 2 * now;
    if (++place == whole) place = 0;
  }
}

class Filter {
public:
  // From 2 without ring down to 0.1 with all of it. It stays above 0, or the filter would never
  // stop ringing.
  explicit Filter(const SoundLayer& layer) : layer(layer), damping(2 - 1.9f * std::clamp(layer.ring, 0.f, 1.f)) {}

  void Run(float* samples, int count, float time) {
    const float share = std::min(time / std::max(layer.cutTime, 0.001f), 1.f);
    // Moves by equal intervals, not equal hertz: from 400 to 1600 it stands at 800 halfway.
    const float moved = layer.cutEnd > 0 ? layer.cut * std::pow(layer.cutEnd / layer.cut, share) : layer.cut;
    const float g = std::tan(kPi * std::clamp(moved, 20.f, 18000.f) / kSampleRate);
    const float a = 1 / (1 + g * (g + damping));
    for (int i = 0; i < count; ++i) {
      const float in = samples[i];
      // Band and low are solved together from the states left by the sample before. Low, damped
      // band and high add up to the input again.
      const float band = a * (bandState + g * (in - lowState));
      const float low = lowState + g * band;
      bandState = 2 * band - bandState;
      lowState = 2 * low - lowState;
      if (layer.filter == SoundFilter::LOW) samples[i] = low;
      if (layer.filter == SoundFilter::BAND) samples[i] = damping * band;
      if (layer.filter == SoundFilter::HIGH) samples[i] = in - damping * band - low;
    }
  }

private:
  const SoundLayer& layer;
  float damping;
  float bandState = 0, lowState = 0;
};

float Strength(const SoundLayer& layer, float length, float time) {
  // A note shorter than its attack is held until the attack is over, so it still reaches full
  // strength. An attack of 0 skips the division below.
  const float held = std::min(time, std::max(length, layer.attack));
  float strength = 1;
  if (held < layer.attack)
    strength = held / layer.attack;
  else
    strength = layer.sustain + (1 - layer.sustain) * Fade((held - layer.attack) / std::max(layer.decay, 0.001f));
  return time > held ? strength * Fade((time - held) / std::max(layer.release, 0.001f)) : strength;
}
}  // namespace

std::vector<float> PlayNote(const SoundLayer& layer, float hertz, float length, Random& random) {
  const float seconds = NoteSeconds(layer, length);
  std::vector<float> samples(std::size_t(seconds * kSampleRate) + 1);
  if (layer.wave == SoundWave::PLUCK) Pluck(samples, hertz, layer.decay, random);
  // The length now covers all samples, so Strength never gets to the release and the decay alone
  // ends the note.
  if (layer.sustain <= 0) length = seconds;  // it rings out
  Tone tone(layer, hertz, random);
  Filter filter(layer);
  for (std::size_t start = 0; start < samples.size(); start += kBlock) {
    float* block = &samples[start];
    const int count = int(std::min<std::size_t>(kBlock, samples.size() - start));
    const float time = float(start) / kSampleRate;
    if (layer.wave != SoundWave::PLUCK) tone.Add(block, count, time);
    if (layer.cut > 0) filter.Run(block, count, time);
    for (int i = 0; i < count; ++i) block[i] *= Strength(layer, length, time + float(i) / kSampleRate);
  }
  return samples;
}
