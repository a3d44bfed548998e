// Adds up all that sounds at one moment. The sound device asks for samples from a thread of its own; all calls may come
// from any thread.
#pragma once
#include <array>
#include <atomic>
#include <mutex>
#include <vector>

#include "engine/sound/loudness.h"
#include "engine/sound/samples.h"

struct MixerSound {                              // never destroyed while the game runs
  std::atomic<const Samples*> samples{nullptr};  // null while it is being made: it is heard as soon as it is there
};

class Mixer {
public:
  struct Voice {
    const MixerSound* sound = nullptr;
    const void* owner = nullptr;
    int group = 0;
    float volume = 1;  // beside its owner's
    float speed = 1;
    bool loop = false;
    bool once = false;
  };
  void Start(const Voice& voice, float ownerVolume);
  void Stop(const void* owner, bool onces);  // with or without the sounds that play once beside its clip
  void SetVolume(const void* owner, float volume);
  void SetLoop(const void* owner, bool loop);
  void FadeGroup(int group, float volume, float seconds);
  void Forget(MixerSound& sound);  // its samples: whoever plays it is silent until it has others

  void Mix(float* stereo, int frames);  // adds to what is there

private:
  struct Sounding : Voice {
    float ownerVolume = 1;
    float heard = 0;  // its strength at the end of the last piece: changes are spread over a piece, or they click
    std::uint64_t place = 0;  // in 2^-32 of a sample
    bool stopping = false;
  };
  struct Group {
    float volume = 1, target = 1, perSecond = 0;
  };
  struct Hand {  // on the knob: it turns a long din down, slowly, and up again
    Ear left, right;
    double din = 0;  // energy that was heard lately
    float gain = 1;
  };
  bool TooMany(const Voice& voice) const;
  void Level(float* stereo, int frames);
  static bool MixVoice(Sounding& voice, float groupVolume, float* stereo, int frames);  // false at its end

  std::mutex mutex;
  std::vector<Sounding> voices;
  std::array<Group, 2> groups;
  Hand hand;
};
