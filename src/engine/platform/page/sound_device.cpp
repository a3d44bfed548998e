// The browser plays pieces that are mixed a little ahead: a long frame is not heard.
#include <emscripten.h>

#include <vector>

#include "engine/sound/device.h"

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

extern "C" EMSCRIPTEN_KEEPALIVE const float* MixPiece(int frames) {
  static std::vector<float> piece;
  piece.assign(std::size_t(frames) * 2, 0);
  if (openMixer) openMixer->Mix(piece.data(), frames);
  return piece.data();
}
