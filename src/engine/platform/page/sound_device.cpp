// The browser plays pieces that are mixed a little ahead: a long frame is not heard.
#include "engine/sound/sound_device.h"

#include <emscripten.h>

#include <vector>

extern "C" {  // library.js
void OpenSound(int rate);
void CloseSound();
}

namespace {
Mixer* openMixer = nullptr;
}

bool OpenSoundDevice(Mixer& mixer) {
  if (!openMixer) OpenSound(kSampleRate);
  openMixer = &mixer;
  return true;
}

void CloseSoundDevice() {
  if (openMixer) CloseSound();
  openMixer = nullptr;
}

// First all of the left side, then all of the right one.
extern "C" EMSCRIPTEN_KEEPALIVE const float* MixPiece(int frames) {
  static std::vector<float> mixed, sides;
  mixed.assign(std::size_t(frames) * 2, 0);
  sides.resize(mixed.size());
  if (openMixer) openMixer->Mix(mixed.data(), frames);
  for (int i = 0; i < frames; ++i) sides[i] = mixed[2 * i], sides[frames + i] = mixed[2 * i + 1];
  return sides.data();
}
