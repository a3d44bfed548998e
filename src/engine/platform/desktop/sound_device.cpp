/*
 * Opens one SDL audio device, whose thread then calls MixInto whenever it needs more sound.
 * `openDevice` is zero while none is open, so a second open or close returns at once. The mixer
 * must outlive the open device, since SDL keeps its address.
 */
#include "engine/sound/sound_device.h"

#include <SDL.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/platform/device.h"

namespace {
constexpr Uint16 kPiece = 512;  // samples that the device takes at once: a tap is heard 12 to 24 ms later
SDL_AudioDeviceID openDevice = 0;

void MixInto(void* mixer, Uint8* bytes, int size) {
  std::fill_n(bytes, size, Uint8(0));
  // Two floats, 8 bytes, make one step in time: 4096 bytes are 512 of them.
  static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
}
}  // namespace

bool OpenSoundDevice(Mixer& mixer) {
  if (openDevice) return true;
  // As the desktop's volume control lists it.
  SDL_SetHint(SDL_HINT_AUDIO_DEVICE_APP_NAME, kProductName.c_str());
  SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, "Music and sounds");
  const SDL_AudioSpec wanted{.freq = kSampleRate,
                             .format = AUDIO_F32SYS,
                             .channels = 2,
                             .samples = kPiece,
                             .callback = MixInto,
                             .userdata = &mixer};
  // The 0 before the end allows no changes, so SDL converts and MixInto can count on stereo
  // floats.
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) openDevice = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!openDevice) {
    Log(std::string("no sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  // SDL opens a device paused; without this it stays silent.
  SDL_PauseAudioDevice(openDevice, 0);
  return true;
}

void CloseSoundDevice() {
  if (!openDevice) return;
  SDL_CloseAudioDevice(openDevice);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  openDevice = 0;
}
