// The game's sounds by name, each made at its first use.
#pragma once
#include "engine/sound/mixer.h"
#include "engine/sound/score.h"

struct SoundClip : MixerSound {
  float seconds = 0;
  float vary = 0;    // semitones by which it differs each time
  SoundScore score;  // empty for a recording
  bool asked = false;
};

bool HasClip(const std::string& name);
SoundClip* FindClip(const std::string& name);     // null and one log line when there is none or it can't be read
void PrepareClip(SoundClip& clip, bool aside);    // makes its samples; aside: no frame waits for them
SoundRecipe LoadRecipe(const std::string& name);  // with what it takes over from another; throws
