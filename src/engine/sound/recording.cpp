/*
 * Loads a .wav through SDL, converts it to 16-bit stereo at kSampleRate, and writes such samples
 * back behind a header laid out by hand.
 */
#include "engine/sound/recording.h"

#include <SDL.h>

#include <cstring>
#include <fstream>
#include <stdexcept>

Samples ReadRecording(const std::string& path) {
  const auto fail = [&] { throw std::runtime_error(path + ": " + SDL_GetError()); };
  SDL_AudioSpec spec;
  Uint8* bytes = nullptr;
  Uint32 size = 0;
  if (!SDL_LoadWAV(path.c_str(), &spec, &bytes, &size)) fail();
  SDL_AudioCVT ours;
  const int changes = SDL_BuildAudioCVT(&ours, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, 2, kSampleRate);
  // With a copy of our own, SDL's buffer can go before anything below throws.
  std::vector<Uint8> room(bytes, bytes + size);
  SDL_FreeWAV(bytes);
  if (changes > 0) {
    // The conversion works in place and may need len_mult times the room on its way.
    room.resize(size * std::size_t(ours.len_mult));
    ours.buf = room.data(), ours.len = int(size);
  }
  if (changes < 0 || (changes > 0 && SDL_ConvertAudio(&ours) != 0)) fail();
  const std::size_t converted = changes > 0 ? std::size_t(ours.len_cvt) : size;
  // The division drops an incomplete last frame: 10 bytes give 2 frames of 4.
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
  // The first size leaves out itself and the 4 letters before it: one second is 176400 bytes of
  // data, so 176436 there.
  header.all = size + 36, header.size = size;
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(&header), sizeof header);
  file.write(reinterpret_cast<const char*>(samples.data()), size);
  if (!file.flush()) throw std::runtime_error("can't write " + path);
}
