// The machine's sound device, and recordings.
#pragma once
#include <string>

#include "engine/sound/mixer.h"

bool OpenSoundDevice(Mixer& mixer);  // false and one log line when there is none
void CloseSoundDevice();

Samples ReadRecording(const std::string& path);  // a .wav; needs no device; throws when it can't be read
