/*
 * Plays any number of voices into one stereo stream. Start, Stop and the setters only change the
 * list of voices and the groups' targets; Mix, called for each piece of sound, moves the group
 * volumes, adds every voice and drops those that ended, then levels the sum. One mutex guards all
 * of this, so each public call waits while a piece is mixed. Changes of volume are spread over a
 * piece, so that they don't click.
 */
#include "engine/sound/mixer.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr std::size_t kMostVoices = 40;
constexpr int kMostAlike = 3;                     // of one sound begun in the same instant: more are only louder
constexpr std::uint64_t kOneSample = 1ULL << 32;  // places between two count, too
// 0.03 seconds of the recording, measured by place: a voice at speed 2 is past it after 0.015.
constexpr std::uint64_t kInstant = 3 * kSampleRate * kOneSample / 100;
constexpr float kRaise = 2.24f;  // all of it, by 7 decibels: battles reach -16 LUFS, as phone games do
constexpr double kDin = 0.025;   // energy of what is as loud as that: more is turned down
constexpr double kMemory = 3;    // seconds

float Soften(float sample) {  // a crowd of sounds is pressed together where it would be cut off
  constexpr float kFree = 0.7f, kRest = 0.28f;
  const float size = std::abs(sample);
  // tanh starts with slope 1, so the curve has no kink at 0.7, and its end is 0.98: a sample of
  // 0.98 becomes about 0.91.
  return size <= kFree ? sample : std::copysign(kFree + kRest * std::tanh((size - kFree) / kRest), sample);
}
}  // namespace

void Mixer::Start(const Voice& voice, float ownerVolume) {
  const std::lock_guard lock(mutex);
  // Only sounds that play once are turned away; an owner's own clip starts however full it is.
  if (voice.once && TooMany(voice)) return;
  Sounding sounding{voice};
  sounding.ownerVolume = ownerVolume;
  // Starts at its full strength, as a rise from 0 over the first piece would blunt the attack.
  sounding.heard = voice.volume * ownerVolume * groups.at(std::size_t(voice.group)).volume;
  voices.push_back(sounding);
}

bool Mixer::TooMany(const Voice& voice) const {
  const auto alike = std::count_if(voices.begin(), voices.end(), [&](const Sounding& other) {
    return other.sound == voice.sound && other.place < kInstant;
  });
  return voices.size() >= kMostVoices || alike >= kMostAlike;
}

void Mixer::Stop(const void* owner, bool onces) {
  const std::lock_guard lock(mutex);
  for (Sounding& voice : voices) {
    if (voice.owner != owner || (voice.once && !onces)) continue;
    // The voice stays for one more piece, in which MixVoice fades it to 0. Without an owner, later
    // calls for that owner no longer reach it.
    voice.stopping = true;
    voice.owner = nullptr;
  }
}

void Mixer::SetVolume(const void* owner, float volume) {
  const std::lock_guard lock(mutex);
  for (Sounding& voice : voices) {
    if (voice.owner == owner) voice.ownerVolume = volume;
  }
}

void Mixer::SetLoop(const void* owner, bool loop) {
  const std::lock_guard lock(mutex);
  for (Sounding& voice : voices) {
    if (voice.owner == owner && !voice.once) voice.loop = loop;
  }
}

void Mixer::FadeGroup(int group, float volume, float seconds) {
  const std::lock_guard lock(mutex);
  Group& fading = groups.at(std::size_t(group));
  fading.target = volume;
  // Counted from the present volume, so a fade may interrupt another: from 1 to 0.2 in 2 seconds
  // is 0.4 a second.
  fading.perSecond = std::abs(volume - fading.volume) / std::max(seconds, 0.001f);
}

void Mixer::Forget(MixerSound& sound) {
  const std::lock_guard lock(mutex);
  // Mix reads samples under the same lock, so none are deleted while they are being played.
  delete sound.samples.exchange(nullptr);
}

// Needs at least one frame, as Level and MixVoice divide by their number.
void Mixer::Mix(float* stereo, int frames) {
  const std::lock_guard lock(mutex);
  for (Group& group : groups) {
    const float most = group.perSecond * float(frames) / kSampleRate;
    group.volume += std::clamp(group.target - group.volume, -most, most);
  }
  std::erase_if(voices, [&](Sounding& voice) {
    return !MixVoice(voice, groups[std::size_t(voice.group)].volume, stereo, frames);
  });
  Level(stereo, frames);
}

void Mixer::Level(float* stereo, int frames) {
  double energy = 0;
  for (int i = 0; i < frames; ++i) {
    const double left = hand.left.Hear(double(stereo[2 * i] * kRaise)),
                 right = hand.right.Hear(double(stereo[2 * i + 1] * kRaise));
    energy += left * left + right * right;
  }
  const double remembered = std::exp(-frames / (kMemory * kSampleRate));
  // The din is measured before the gain is applied, so turning down doesn't feed back into it. A
  // piece of 512 frames at 44,100 a second counts for about 0.4 percent.
  hand.din = remembered * hand.din + (1 - remembered) * energy / frames;
  // Energy goes with the square of the gain: a din of 0.1, four times kDin, gives 0.5.
  const float target = hand.din > kDin ? float(std::sqrt(kDin / hand.din)) : 1;
  const float change = (target - hand.gain) / float(frames);
  for (int i = 0; i < 2 * frames; ++i) {
    const float gain = hand.gain + change * float(i / 2 + 1);
    stereo[i] = Soften(stereo[i] * kRaise * gain);
  }
  hand.gain = target;
}

bool Mixer::MixVoice(Sounding& voice, float groupVolume, float* stereo, int frames) {
  const Samples* samples = voice.sound->samples;
  // Samples still being made: the voice waits at its place, unless it has been stopped.
  if (!samples) return !voice.stopping;
  if (samples->empty()) return false;
  const float target = voice.stopping ? 0 : voice.volume * voice.ownerVolume * groupVolume;
  const float change = (target - voice.heard) / float(frames);
  const StereoSample* const first = samples->data();
  const std::uint64_t end = std::uint64_t(samples->size()) * kOneSample,
                      step = std::uint64_t(double(voice.speed) * double(kOneSample));
  std::uint64_t place = voice.place;
  float heard = voice.heard;
  for (int i = 0; i < frames; ++i) {
    if (place >= end) {
      if (!voice.loop) return false;
      // Keeps what ran past the end, or each round would lose a part of a sample.
      place -= end;
    }
    const StereoSample* const now = first + place / kOneSample;
    // A loop blends its last sample into its first, so its seam is as smooth as the rest;
    // otherwise the last blends with itself.
    const StereoSample* const next = place + kOneSample < end ? now + 1 : voice.loop ? first : now;
    const float part = float(std::uint32_t(place)) / float(kOneSample);
    heard += change;
    const float strength = heard / 32768;
    stereo[2 * i] += strength * (float(now->left) + part * float(next->left - now->left));
    stereo[2 * i + 1] += strength * (float(now->right) + part * float(next->right - now->right));
    place += step;
  }
  voice.place = place;
  voice.heard = target;
  // A stopping voice has reached 0 by now and can go without a click.
  return !voice.stopping;
}
