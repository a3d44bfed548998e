/*
 * Keeps the clock, the mixer and the sources through which the game plays its clips. A source
 * notes on that clock when its sounds end, so Playing answers the same whether or not anything is
 * heard; isHeard only decides whether clips go to the mixer. Nothing but StepSounds moves the
 * clock. While recording, it also mixes each step's stretch onto the tape, which CloseSounds
 * writes out.
 */
#include "engine/sound/sound.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <stdexcept>

#include "engine/base/random.h"
#include "engine/sound/clip.h"
#include "engine/sound/recording.h"
#include "engine/sound/sound_device.h"
#include "engine/sound/tape.h"

namespace {
constexpr double kForever = std::numeric_limits<double>::infinity();

double now = 0;  // seconds of real time that the game has played
bool isHeard = false;
Mixer& mixer = *new Mixer;  // the device's thread may outlive everything else

struct SoundTape {
  std::string file;
  Samples samples;
};
std::unique_ptr<SoundTape> tape;

// A track takes 10 MB. The last two stay, as a player goes to and fro between home and battle.
void ForgetOldMusic(SoundClip& played) {
  constexpr float kTrack = 20;  // seconds
  constexpr std::size_t kMostTracks = 2;
  static auto& tracks = *new std::vector<SoundClip*>;
  if (played.score.seconds < kTrack) return;
  // Moves the track to the back, so that the front is the one whose last start is longest ago.
  std::erase(tracks, &played);
  tracks.push_back(&played);
  if (tracks.size() <= kMostTracks || !tracks[0]->samples) return;  // it is still being made
  mixer.Forget(*tracks[0]);
  tracks[0]->asked = false;
  tracks.erase(tracks.begin());
}

void MixOntoTape(float seconds) {
  std::vector<float> stereo(2 * std::size_t(std::lround(seconds * kSampleRate)));
  mixer.Mix(stereo.data(), int(stereo.size() / 2));
  const auto whole = [](float side) { return std::int16_t(std::lround(std::clamp(side, -1.f, 1.f) * 32767)); };
  for (std::size_t i = 0; i < stereo.size(); i += 2) tape->samples.push_back({whole(stereo[i]), whole(stereo[i + 1])});
}
}  // namespace

void SoundSource::SetClip(const std::string& name) {
  // The same name again doesn't interrupt what plays.
  if (name == clip) return;
  Stop();
  clip = name;
}

void SoundSource::SetLoop(bool on) {
  if (on == loop) return;
  loop = on;
  mixer.SetLoop(this, loop);
  if (now >= clipEnd) return;
  const double length = SoundSeconds(clip);
  // Without the loop it ends with the round that is running: started at 10 with a length of 4, at
  // 15 it gets its end at 18.
  clipEnd = loop ? kForever : clipStart + length * (std::floor((now - clipStart) / length) + 1);
}

void SoundSource::SetVolume(float value) {
  volume = value;
  mixer.SetVolume(this, Heard());
}

void SoundSource::SetMute(bool on) {
  mute = on;
  mixer.SetVolume(this, Heard());
}

void SoundSource::Play() {
  mixer.Stop(this, false);
  // The old clip counts as ended even when no new one is found; onceEnd is left alone.
  clipEnd = now;
  SoundClip* found = clip.empty() ? nullptr : FindClip(clip);
  if (!found) return;
  clipStart = now;
  clipEnd = loop ? kForever : now + double(found->seconds);
  if (!isHeard) return;
  PrepareClip(*found, !tape);
  ForgetOldMusic(*found);
  mixer.Start({.sound = found, .owner = this, .group = int(group), .loop = loop}, Heard());
}

void SoundSource::PlayOnce(const std::string& name, float ownVolume) {
  SoundClip* found = FindClip(name);
  if (!found) return;
  // The latest end counts, so a short sound doesn't shorten Playing for a longer one.
  onceEnd = std::max(onceEnd, now + double(found->seconds));
  // vary is in semitones: 1 gives speeds from 0.94 to 1.06. Drawn before isHeard is asked, so that
  // the random sequence runs the same without sound.
  const float speed = found->vary > 0 ? std::exp2(looks.Range(-found->vary, found->vary) / 12) : 1;
  if (!isHeard) return;
  PrepareClip(*found, !tape);
  mixer.Start({.sound = found, .owner = this, .group = int(group), .volume = ownVolume, .speed = speed, .once = true},
              Heard());
}

void SoundSource::Stop() {
  mixer.Stop(this, true);
  // Playing compares strictly, so it is false from here on, before the clock moves again.
  clipEnd = onceEnd = now;
}

bool SoundSource::Playing() const { return now < clipEnd || now < onceEnd; }

bool HasSound(const std::string& name) { return HasClip(name); }

float SoundSeconds(const std::string& name) {
  const SoundClip* clip = FindClip(name);
  if (!clip) throw std::runtime_error("no sound " + name);
  return clip->seconds;
}

void FadeSounds(SoundGroup group, float volume, float seconds) { mixer.FadeGroup(int(group), volume, seconds); }

void OpenSounds() { isHeard = OpenSoundDevice(mixer); }

void RecordSounds(const std::string& file) {
  tape = std::make_unique<SoundTape>(SoundTape{file});
  isHeard = true;
}

void CloseSounds() {
  CloseSoundDevice();
  if (tape) WriteRecording(tape->file, tape->samples);
  tape = nullptr;
  isHeard = false;
}

void StepSounds(float realSeconds) {
  now += double(realSeconds);
  TakeMadeClips();
  if (tape) MixOntoTape(realSeconds);
}
