// The machine's sound device, and the recordings that its library reads.
#pragma once
#include <string>

#include "engine/sound/mixer.h"

bool OpenSoundDevice(Mixer& mixer);  // false and one log line when there is none
void CloseSoundDevice();

Samples DecodeRecording(const std::string& path);  // needs no device; throws when it can't be read
