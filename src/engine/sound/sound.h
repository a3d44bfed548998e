// Sound and music. A sound is known by its name: content/sounds/NAME.wav, else the recipe NAME.json.
//   SoundSource music{SoundGroup::MUSIC};
//   music.SetClip("music_home"), music.SetLoop(true), music.Play();
#pragma once
#include <string>

#include "engine/base/enums.h"

ENUM(SoundGroup, MUSIC, EFFECTS)

// Something that sounds: the music, a unit, a burning wall. Falls silent when it is destroyed.
class SoundSource {
public:
  explicit SoundSource(SoundGroup group = SoundGroup::EFFECTS) : group(group) {}
  ~SoundSource() { Stop(); }
  SoundSource(const SoundSource&) = delete;

  void SetClip(const std::string& name);  // another one than before stops the source; empty: none
  const std::string& Clip() const { return clip; }
  void SetLoop(bool loop);
  void SetVolume(float volume);  // also of what sounds already
  float Volume() const { return volume; }
  void SetMute(bool mute);  // unheard, but going on

  void Play();                                               // the clip, from its beginning
  void PlayOnce(const std::string& name, float volume = 1);  // over whatever else sounds here
  void Stop();                                               // all of it
  bool Playing() const;

private:
  float Heard() const { return mute ? 0 : volume; }

  SoundGroup group;
  std::string clip;
  float volume = 1;
  bool loop = false, mute = false;
  double clipStart = 0, clipEnd = 0, onceEnd = 0;  // on the clock of StepSounds
};

bool HasSound(const std::string& name);
float SoundSeconds(const std::string& name);  // throws for an unknown one

void FadeSounds(SoundGroup group, float volume, float seconds);  // all sources of a group, whatever their own volume

// For the program's frame. Without OpenSounds, or without a device, nothing is heard and all else is the same.
void OpenSounds();
void CloseSounds();
void StepSounds(float realSeconds);
