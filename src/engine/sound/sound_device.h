// The machine's sound device.
#pragma once
#include "engine/sound/mixer.h"

bool OpenSoundDevice(Mixer& mixer);  // false and one log line when there is none
void CloseSoundDevice();
