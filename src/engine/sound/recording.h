// Sounds in .wav files, without a device. Both throw when it can't be done.
#pragma once
#include <string>

#include "engine/sound/samples.h"

Samples ReadRecording(const std::string& path);
void WriteRecording(const std::string& path, const Samples& samples);
