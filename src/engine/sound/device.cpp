/*
 * Lets SDL pull sound out of the mixer, and reads and writes recordings as 16-bit stereo at the
 * game's own rate. Once the device is open, SDL's audio thread calls MixInto for piece after piece
 * until CloseSoundDevice, so the mixer has to live until then. The recording functions need no
 * open device.
 */
#include "engine/sound/device.h"

#include <SDL.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/platform/device.h"

namespace {
constexpr Uint16 kPiece = 512;  // samples that the device takes at once: a tap is heard 12 to 24 ms later
SDL_AudioDeviceID openDevice = 0;

void MixInto(void* mixer, Uint8* bytes, int size) {
  // Mix adds to what it finds, so the piece has to start as silence. A frame is two floats: 4096
  // bytes hold 512.
  std::fill_n(bytes, size, Uint8(0));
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
  // The last 0 allows no change of format: SDL converts for the device itself, so MixInto can
  // count on stereo floats at kSampleRate.
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) openDevice = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!openDevice) {
    Log(std::string("no sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  SDL_PauseAudioDevice(openDevice, 0);
  return true;
}

void CloseSoundDevice() {
  if (!openDevice) return;
  SDL_CloseAudioDevice(openDevice);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  openDevice = 0;
}

Samples ReadRecording(const std::string& path) {
  const auto fail = [&] { throw std::runtime_error(path + ": " + SDL_GetError()); };
  SDL_AudioSpec spec;
  Uint8* bytes = nullptr;
  Uint32 size = 0;
  if (!SDL_LoadWAV(path.c_str(), &spec, &bytes, &size)) fail();
  SDL_AudioCVT ours;
  // 0 means that the file has our format already and is taken as it is; below 0, SDL can't convert
  // it.
  const int changes = SDL_BuildAudioCVT(&ours, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, 2, kSampleRate);
  std::vector<Uint8> room(bytes, bytes + size);
  SDL_FreeWAV(bytes);
  if (changes > 0) {
    // SDL converts in place and the sound may grow on its way, so the buffer needs room for
    // len_mult times the file's bytes. Afterwards len_cvt tells how many of them count.
    room.resize(size * std::size_t(ours.len_mult));
    ours.buf = room.data(), ours.len = int(size);
  }
  if (changes < 0 || (changes > 0 && SDL_ConvertAudio(&ours) != 0)) fail();
  const std::size_t converted = changes > 0 ? std::size_t(ours.len_cvt) : size;
  Samples samples(converted / sizeof(StereoSample));
  std::memcpy(samples.data(), room.data(), samples.size() * sizeof(StereoSample));
  return samples;
}

void WriteRecording(const std::string& path, const Samples& samples) {
  const auto size = std::uint32_t(samples.size() * sizeof(StereoSample));
  struct {
    char riff[4]{'R', 'I', 'F', 'F'};
    std::uint32_t all = 0;
    char wave[8]{'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatSize = 16;
    std::uint16_t plain = 1, sides = 2;
    std::uint32_t rate = kSampleRate, bytesPerSecond = kSampleRate * 4;
    std::uint16_t bytes = 4, bits = 16;
    char data[4]{'d', 'a', 't', 'a'};
    std::uint32_t size = 0;
  } header;
  // RIFF leaves its first 8 bytes out of its count, so 36 of the header's 44 are added: 1000
  // samples give 4000 and 4036.
  header.all = size + 36, header.size = size;
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(&header), sizeof header);
  file.write(reinterpret_cast<const char*>(samples.data()), size);
  // The flush brings out errors of buffered writing; a file that couldn't be opened ends here too.
  if (!file.flush()) throw std::runtime_error("can't write " + path);
}
