#include "engine/sound/device.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

#include "engine/base/log.h"

namespace {
constexpr int kPiece = 512;  // samples that the device takes at once: a tap is heard 12 to 24 ms later
bool isOpen = false;

bool Open() { return Mix_OpenAudioDevice(kSampleRate, AUDIO_F32SYS, 2, kPiece, nullptr, 0) == 0; }

void MixInto(void* mixer, Uint8* bytes, int size) {
  static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
}

// The library decodes into the format of an open device, so without a real one it gets one that nobody hears.
class Decoder {
public:
  Decoder() {
    if (isOpen) return;
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    Open();
  }
  ~Decoder() {
    if (isOpen) return;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
  }
  Decoder(const Decoder&) = delete;
};
}  // namespace

bool OpenSoundDevice(Mixer& mixer) {
  if (isOpen) return true;
  isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Open();
  if (!isOpen) {
    Log(std::string("no sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  Mix_HookMusic(MixInto, &mixer);
  return true;
}

void CloseSoundDevice() {
  if (!isOpen) return;
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  isOpen = false;
}

Samples DecodeRecording(const std::string& path) {
  const Decoder decoder;
  Mix_Chunk* chunk = Mix_LoadWAV(path.c_str());
  if (!chunk) throw std::runtime_error(path + ": " + Mix_GetError());
  Samples samples(chunk->alen / (2 * sizeof(float)));
  const Uint8* bytes = chunk->abuf;
  for (StereoSample& sample : samples) {
    float sides[2];
    std::memcpy(sides, bytes, sizeof sides);
    bytes += sizeof sides;
    const auto toWhole = [](float side) { return std::int16_t(std::lround(std::clamp(side, -1.f, 1.f) * 32767)); };
    sample = {toWhole(sides[0]), toWhole(sides[1])};
  }
  Mix_FreeChunk(chunk);
  return samples;
}
