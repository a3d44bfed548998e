// The frame's picture in memory, and how colours are put over it: for devices without a graphics card.
#pragma once
#include <algorithm>
#include <cstdint>
#include <cstring>

struct SoftArea {  // its lower and right edges don't belong to it
  std::uint32_t* pixels;
  int pitch;  // pixels in a row
  int left, top, right, bottom;

  SoftArea Cut(int fromX, int fromY, int toX, int toY) const {
    return {pixels, pitch, std::max(left, fromX), std::max(top, fromY), std::min(right, toX), std::min(bottom, toY)};
  }
};

// The first column or row from `low` to `high` that does not lie before a place.
inline int FirstFrom(double place, int low, int high) {
  const double at = std::clamp(place, double(low), double(high));
  return int(at) + (int(at) < at);
}

// Two neighbours with four channels each, 0 to 255: they are worked on together. Colours that are put over others are
// already multiplied by their alpha.
using Channels = std::uint16_t __attribute__((vector_size(16)));
using ChannelBytes = std::uint8_t __attribute__((vector_size(8)));

inline Channels EachChannel(int value) { return Channels{} + std::uint16_t(value); }

inline Channels LoadPixels(const std::uint32_t* pair) {
  ChannelBytes bytes;
  std::memcpy(&bytes, pair, sizeof bytes);
  return __builtin_convertvector(bytes, Channels);
}

inline void PutPairOver(std::uint32_t* pair, Channels colors) {
  const Channels alphas = __builtin_shufflevector(colors, colors, 3, 3, 3, 3, 7, 7, 7, 7);
  const Channels mixed = colors + (LoadPixels(pair) * (EachChannel(256) - alphas) >> 8);
  const auto bytes = __builtin_convertvector(mixed, ChannelBytes);
  std::memcpy(pair, &bytes, sizeof bytes);
}

inline void PutOver(std::uint32_t& pixel, Channels color) {  // its first four channels
  std::uint32_t pair[] = {pixel, 0};
  PutPairOver(pair, color);
  pixel = pair[0];
}
