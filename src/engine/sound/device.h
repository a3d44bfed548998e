// The machine's sound device, and recordings.
#pragma once
#include <string>

#include "engine/sound/mixer.h"

bool OpenSoundDevice(Mixer& mixer);  // false and one log line when there is none
void CloseSoundDevice();

// .wav files, without a device; both throw when it can't be done.
Samples ReadRecording(const std::string& path);
void WriteRecording(const std::string& path, const Samples& samples);
