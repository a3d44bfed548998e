// The game's sounds by name, each made at its first use.
#pragma once
#include "engine/platform/beside.h"
#include "engine/sound/mixer.h"
#include "engine/sound/score.h"

struct SoundClip : MixerSound {
  std::string name;
  float seconds = 0;
  float vary = 0;    // semitones by which it differs each time
  SoundScore score;  // empty for a recording
  bool asked = false;
  Beside<Samples> beside;
};

bool HasClip(const std::string& name);
SoundClip* FindClip(const std::string& name);     // null and one log line when there is none or it can't be read
void PrepareClip(SoundClip& clip, bool aside);    // makes its samples; aside: no frame waits for them ...
void TakeMadeClips();                             // ... and they are heard from the next call of this on
SoundRecipe LoadRecipe(const std::string& name);  // with what it takes over from another; throws
