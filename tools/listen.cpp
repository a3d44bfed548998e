// Listens to sounds for those who can't.
#include <SDL.h>
#include <SDL_surface.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <cstdio>
#include <filesystem>
#include <numbers>

#include "engine/base/content_files.h"
#include "engine/base/program_help.h"
#include "engine/draw/png.h"
#include "engine/sound/clip.h"
#include "engine/sound/loudness.h"
#include "engine/sound/recording.h"
#include "engine/sound/render.h"
#include "lufs.h"

namespace {
constexpr char kHelp[] = R"(listen [-o FOLDER] [NAME | RECORDING.wav]...
Prints what each sound is like and, with -o, writes it as a recording and a picture. Without names: all of
content/sounds; with names also the loudness of each layer. A playthrough's command "record" gives recordings of what
players hear.
  LUFS     loudness as the standard defines it, and of the loudest 0.4 seconds
  phone    the same through a phone's speaker, which plays nothing below 400 Hz
  loud     what the game brings all sounds to; their "level" is added to it
)";

constexpr std::size_t kWindow = 2048;

float Decibels(double share) { return float(20 * std::log10(std::max(share, 1e-5))); }

// Strengths of the tones in one window; entry i is i * 21.5 Hz.
std::vector<float> Spectrum(const std::vector<float>& sound, std::size_t start) {
  std::vector<std::complex<float>> values(kWindow);
  for (std::size_t i = 0, bits = 0; i < kWindow; ++i) {
    const float lobe = 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * float(i) / kWindow);
    values[bits] = start + i < sound.size() ? lobe * sound[start + i] : 0;
    for (std::size_t bit = kWindow / 2; (bits ^= bit) < bit; bit /= 2) {
    }
  }
  for (std::size_t size = 2; size <= kWindow; size *= 2) {
    const auto turn = std::polar(1.f, -2 * std::numbers::pi_v<float> / float(size));
    for (std::size_t block = 0; block < kWindow; block += size) {
      std::complex<float> factor = 1;
      for (std::size_t i = block; i < block + size / 2; ++i, factor *= turn) {
        const auto even = values[i], odd = factor * values[i + size / 2];
        values[i] = even + odd;
        values[i + size / 2] = even - odd;
      }
    }
  }
  std::vector<float> strengths(kWindow / 2);
  for (std::size_t i = 0; i < strengths.size(); ++i) strengths[i] = std::abs(values[i]) * 4 / kWindow;
  return strengths;
}

// Time runs to the right, pitch upwards from 40 Hz to 16 kHz; bright is loud.
void WritePicture(const std::string& path, const std::vector<float>& sound) {
  constexpr int kWidth = 1200, kHeight = 400;
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, kWidth, kHeight, 32, SDL_PIXELFORMAT_ARGB8888);
  for (int x = 0; x < kWidth; ++x) {
    const std::vector<float> strengths = Spectrum(sound, sound.size() * std::size_t(x) / kWidth);
    for (int y = 0; y < kHeight; ++y) {
      const float hertz = 40 * std::pow(400.f, 1 - float(y) / kHeight);
      const float level = Decibels(strengths[std::size_t(hertz * kWindow / kSampleRate)]);
      const auto light = Uint8(std::clamp((level + 90) / 70, 0.f, 1.f) * 255);
      const Uint32 color = SDL_MapRGB(picture->format, light, Uint8(light * light / 255), Uint8(80 + light / 3));
      static_cast<Uint32*>(picture->pixels)[y * picture->pitch / 4 + x] = color;
    }
  }
  SavePng(*picture, path);
  SDL_FreeSurface(picture);
}

void PrintBands(const std::vector<float>& sound) {
  float bands[9]{};  // octaves from 63 Hz to 16 kHz
  for (std::size_t start = 0; start < sound.size(); start += kWindow / 2) {
    const std::vector<float> strengths = Spectrum(sound, start);
    for (std::size_t i = 2; i < strengths.size(); ++i) {
      const float octave = std::log2(float(i) * kSampleRate / kWindow / 63) + 0.5f;
      if (octave >= 0 && octave < 9) bands[int(octave)] += strengths[i] * strengths[i];
    }
  }
  const float most = *std::max_element(bands, bands + 9);
  for (const float band : bands) std::printf("%4.0f", double(Decibels(std::sqrt(band / most))));
}

void Listen(const std::string& name, const Samples& samples, const std::string& folder) {
  std::vector<float> left, right, both;
  double peak = 0, sum = 0;
  for (const StereoSample& sample : samples) {
    left.push_back(float(sample.left) / 32768), right.push_back(float(sample.right) / 32768);
    both.push_back((left.back() + right.back()) / 2);
    peak = std::max({peak, std::abs(double(left.back())), std::abs(double(right.back()))});
    sum += double(both.back());
  }
  const double count = double(samples.size());
  const MeasuredLoudness all = MeasureLufs(samples, false), onPhone = MeasureLufs(samples, true);
  std::printf("%-26s%7.2f%7.1f%7.1f%7.1f%7.1f%7.1f%7.1f%8.4f%8.4f  ", name.c_str(), count / kSampleRate,
              double(Decibels(peak)), all.whole, all.loudest, onPhone.whole, onPhone.loudest,
              double(Loudness(left, right)), sum / count, double(std::abs(both.front() - both.back())));
  PrintBands(both);
  std::puts("");
  if (folder.empty()) return;
  WriteRecording(folder + "/" + name + ".wav", samples);
  WritePicture(folder + "/" + name + ".png", both);
}
void PrintLayers(const SoundScore& score) {
  for (std::size_t i = 0; i < score.layers.size(); ++i) {
    const SoundLayer& layer = score.recipe.layers[i];
    std::printf("  %-8s octave %d, from %3.0f, pitch %4.0f: %5.1f\n", NameOf(layer.wave).c_str(), layer.octave,
                double(layer.from), double(layer.pitch), double(LayerLoudness(score, i)));
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (AsksForHelp(count, arguments, kHelp)) return 0;
  std::vector<std::string> names(arguments + 1, arguments + count);
  std::string folder;
  if (names.size() >= 2 && names[0] == "-o") {
    folder = names[1];
    names.erase(names.begin(), names.begin() + 2);
  }
  const bool isAll = names.empty();
  if (isAll) {
    for (const std::string& path : ContentIn("sounds")) names.push_back(path.substr(path.find('/') + 1));
  }
  std::printf("%-26s%7s%7s%7s%7s%7s%7s%7s%8s%8s    octaves from 63 Hz, decibels below the strongest\n", "", "seconds",
              "peak", "LUFS", "most", "phone", "most", "loud", "offset", "seam");
  bool allGood = true;
  for (const std::string& name : names) {
    try {
      if (name.ends_with(".wav")) {
        Listen(std::filesystem::path(name).stem(), ReadRecording(name), folder);
        continue;
      }
      const SoundScore score = ReadScore(LoadRecipe(name));
      Listen(name, RenderSound(score), folder);
      if (!isAll) PrintLayers(score);
    } catch (const std::exception& error) {
      std::printf("%s\n", error.what());
      allGood = false;
    }
  }
  return allGood ? 0 : 1;
}
