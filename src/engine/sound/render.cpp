/*
 * Plays the layers of a score onto one tape, finishes the tape and scales it to 16 bits. MakeTape
 * serves both entry points: Player mixes the notes to the left and right and a share of them into
 * the room, AddRoom puts the echoes on both sides, then the rumble is cut. Last, the end is faded
 * or, for a loop, folded onto the beginning; the echoes must be there by then, as they ring on
 * past the end too.
 */
#include "engine/sound/render.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "engine/base/give_back.h"
#include "engine/sound/instrument.h"
#include "engine/sound/loudness.h"
#include "engine/sound/room.h"

namespace {
constexpr float kCommonLoudness = -20;  // decibels; leaves room for several sounds at once
constexpr float kHighestPeak = 0.9f;
constexpr float kLowestTone = 25;  // hertz; below it a speaker only moves

struct Tape {
  explicit Tape(std::size_t length) : left(length), right(length), room(length) {}
  std::vector<float> left, right;
  std::vector<float> room;  // what is played into the room
};

class Player {
public:
  Player(const SoundLayer& layer, int seed, Tape& tape) : layer(layer), random(std::uint64_t(seed)), tape(tape) {}

  // Music plays the same notes again and again. Each is made once and put to all its places, so that the memory holds
  // only one of them.
  void Play(const std::vector<SoundNote>& notes) {
    // The map gathers strikes of equal pitch and length; tones keeps the order in which they first
    // came, since PlayNote gets the same random for one after the other.
    std::map<Tone, std::vector<Strike>> strikes;
    std::vector<Tone> tones;
    const auto add = [&](float hertz, const Strike& strike) {
      std::vector<Strike>& same = strikes[{hertz, strike.note->length}];
      if (same.empty()) tones.push_back({hertz, strike.note->length});
      same.push_back(strike);
    };
    // Detune is in cents and split between two voices: 10 puts one 5 below and one 5 above. Each
    // has a share of 0.7, as twice 0.7 squared is about 1, which nearly keeps the power.
    const float apart = std::exp2(layer.detune / 2400);
    for (const SoundNote& note : notes) {
      if (layer.detune <= 0) {
        add(note.hertz, {&note, layer.pan, 1});
        continue;
      }
      add(note.hertz / apart, {&note, std::max(layer.pan - 0.7f, -1.f), 0.7f});
      add(note.hertz * apart, {&note, std::min(layer.pan + 0.7f, 1.f), 0.7f});
    }
    for (const Tone& tone : tones) {
      const std::vector<float> sound = PlayNote(layer, tone.first, tone.second, random);
      for (const Strike& strike : strikes[tone]) Add(sound, strike);
    }
  }

private:
  using Tone = std::pair<float, float>;  // hertz, length
  struct Strike {
    const SoundNote* note;
    float pan, share;
  };

  void Add(const std::vector<float>& sound, const Strike& strike) {
    const float volume = layer.volume * strike.note->strength * strike.share;
    // Pan from -1 to 1 becomes a quarter turn: in the middle both sides get 0.71, at -1 only the
    // left sounds, and the squares add up to 1.
    const float angle = (strike.pan + 1) * std::numbers::pi_v<float> / 4;
    const float left = volume * std::cos(angle), right = volume * std::sin(angle), room = volume * layer.room;
    const std::size_t start = std::size_t(strike.note->start * kSampleRate);
    // Cuts what runs over the tape's end; a start beyond it gives a count of 0.
    const std::size_t count = std::min(sound.size(), tape.left.size() - std::min(start, tape.left.size()));
    for (std::size_t i = 0; i < count; ++i) {
      tape.left[start + i] += left * sound[i];
      tape.right[start + i] += right * sound[i];
    }
    if (room <= 0) return;
    for (std::size_t i = 0; i < count; ++i) tape.room[start + i] += room * sound[i];
  }

  const SoundLayer& layer;
  Random random;
  Tape& tape;
};

float LastSound(const SoundScore& score) {
  float last = score.seconds;
  for (std::size_t i = 0; i < score.layers.size(); ++i) {
    for (const SoundNote& note : score.layers[i]) {
      last = std::max(last, note.start + NoteSeconds(score.recipe.layers[i], note.length) + score.recipe.roomTime);
    }
  }
  return last;
}

// A high-pass filter of first order: a steady level makes no differences, and what is left of it
// shrinks by keep, about 0.9964, at each sample.
void CutRumble(std::vector<float>& samples) {
  const float keep = std::exp(-2 * std::numbers::pi_v<float> * kLowestTone / kSampleRate);
  float before = 0, out = 0;
  for (float& sample : samples) {
    out = sample - before + keep * out;
    before = sample;
    sample = out;
  }
}

// What rings on after a loop's end sounds at its beginning.
void CloseLoop(std::vector<float>& samples, std::size_t length) {
  // A tail longer than the loop wraps several times: with a length of 100, sample 250 lands on 50.
  for (std::size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
  samples.resize(length);
}

void FadeEnd(std::vector<float>& samples) {
  // 220 samples, 5 milliseconds; the last one becomes 0, so that the sound doesn't break off with
  // a click.
  const std::size_t count = std::min<std::size_t>(samples.size(), kSampleRate / 200);
  for (std::size_t i = 0; i < count; ++i) samples[samples.size() - 1 - i] *= float(i) / float(count);
}

// Takes the smaller of two gains: at a loudness of -26 and level 0 the wanted one is about 2, but
// a peak of 0.6 allows only 1.5. The floor under peak keeps the division finite for silence.
float Gain(const Tape& tape, float level) {
  float peak = 1e-6f;
  for (const std::vector<float>* side : {&tape.left, &tape.right}) {
    for (const float sample : *side) peak = std::max(peak, std::abs(sample));
  }
  const float wanted = std::pow(10.f, (kCommonLoudness + level - Loudness(tape.left, tape.right)) / 20);
  return std::min(wanted, kHighestPeak / peak);
}

Tape MakeTape(const SoundScore& score) {
  const SoundRecipe& recipe = score.recipe;
  const std::size_t length = std::size_t(score.seconds * kSampleRate) + 1;
  const bool loops = recipe.beats > 0;
  Tape tape(loops ? std::size_t(LastSound(score) * kSampleRate) + 1 : length);
  for (std::size_t i = 0; i < score.layers.size(); ++i) {
    Player(recipe.layers[i], recipe.seed + int(i), tape).Play(score.layers[i]);
  }
  const auto inRoom = [](const SoundLayer& layer) { return layer.room > 0; };
  if (std::any_of(recipe.layers.begin(), recipe.layers.end(), inRoom)) {
    AddRoom(tape.room, recipe.roomTime, tape.left, tape.right);
  }
  GiveBack(tape.room);  // for what comes of the others
  for (std::vector<float>* side : {&tape.left, &tape.right}) {
    CutRumble(*side);
    if (loops)
      CloseLoop(*side, length);
    else
      FadeEnd(*side);
  }
  return tape;
}
}  // namespace

Samples RenderSound(const SoundScore& score) {
  const Tape tape = MakeTape(score);
  const float gain = Gain(tape, score.recipe.level) * 32767;
  Samples samples(tape.left.size());
  for (std::size_t i = 0; i < samples.size(); ++i) {
    samples[i] = {std::int16_t(std::lround(gain * tape.left[i])), std::int16_t(std::lround(gain * tape.right[i]))};
  }
  return samples;
}

// MakeTape pairs the score's layers with the recipe's by index, so both are cut down to the same
// one; an index out of range throws.
float LayerLoudness(const SoundScore& score, std::size_t layer) {
  SoundScore alone = score;
  alone.layers = {score.layers.at(layer)};
  alone.recipe.layers = {score.recipe.layers.at(layer)};
  const Tape tape = MakeTape(alone);
  return Loudness(tape.left, tape.right);
}
