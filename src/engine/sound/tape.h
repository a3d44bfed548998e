// What players hear, as a recording: to measure it where nobody can listen.
#pragma once
#include <string>

// Instead of the device, and before anything sounds: all of it until CloseSounds, which writes it as a .wav.
void RecordSounds(const std::string& file);
