// The frame's picture in memory, and how colours are put over it: for devices without a graphics card.
#pragma once
#include <algorithm>
#include <cstdint>
#include <cstring>

struct SoftBox {  // in pixels; its lower and right edges don't belong to it
  int left, top, right, bottom;

  SoftBox Cut(const SoftBox& other) const {
    return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
            std::min(bottom, other.bottom)};
  }
  bool IsEmpty() const { return left >= right || top >= bottom; }
  bool Holds(const SoftBox& other) const {
    return left <= other.left && top <= other.top && right >= other.right && bottom >= other.bottom;
  }
  bool operator==(const SoftBox&) const = default;
};

struct SoftArea : SoftBox {
  std::uint32_t* pixels;
  int pitch;  // pixels in a row
  std::uint32_t* At(int column, int row) const { return pixels + std::ptrdiff_t(row) * pitch + column; }
  SoftArea In(const SoftBox& box) const { return {Cut(box), pixels, pitch}; }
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

inline void PutPair(std::uint32_t* pair, Channels colors) {
  const auto bytes = __builtin_convertvector(colors, ChannelBytes);
  std::memcpy(pair, &bytes, sizeof bytes);
}
inline void PutPairOver(std::uint32_t* pair, Channels colors) {
  const Channels alphas = __builtin_shufflevector(colors, colors, 3, 3, 3, 3, 7, 7, 7, 7);
  PutPair(pair, colors + (LoadPixels(pair) * (EachChannel(256) - alphas) >> 8));
}

inline void PutOver(std::uint32_t& pixel, Channels color) {  // its first four channels
  std::uint32_t pair[] = {pixel, 0};
  PutPairOver(pair, color);
  pixel = pair[0];
}
