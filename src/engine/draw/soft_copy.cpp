#include "engine/draw/soft_copy.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numeric>

namespace {
std::uint64_t lastSerial = 0;
constexpr std::uint64_t kAlphas = 0xff000000ff000000;  // of two pixels
constexpr int kFraction = 16;  // bits of a picture's coordinate that lie between two of its pixels

Channels ToShares(Color tint) {
  const auto part = [](float share) { return std::uint16_t(std::clamp(share, 0.f, 1.f) * 256 + .5f); };
  const Channels one{part(tint.b * tint.a), part(tint.g * tint.a), part(tint.r * tint.a), part(tint.a)};
  return __builtin_shufflevector(one, one, 0, 1, 2, 3, 0, 1, 2, 3);
}

// From one colour to the other, as far as a coordinate's fraction says.
Channels MixedBy(Channels from, Channels to, Channels fractions) {
  using Signed = std::int16_t __attribute__((vector_size(16)));
  constexpr int kBits = 7;  // as many as leave room for a channel and its sign
  const auto share = Signed(fractions >> (kFraction - kBits));
  return from + Channels(Signed(to - from) * share >> kBits);
}

// Where the points of the frame's rows lie on the picture, along one of its axes.
struct Axis {
  Axis(float start, float right, float down, float low, float high)
      : start(double(start)), right(double(right)), down(double(down)) {
    constexpr double kUpright = 1e-9;  // then a row lies within the picture or not, but as a whole
    const double step = std::abs(this->right) < kUpright ? kUpright : this->right;
    perRow = this->down / step;
    const double atLow = (double(low) - this->start) / step, atHigh = (double(high) - this->start) / step;
    first = std::min(atLow, atHigh), last = std::max(atLow, atHigh);
  }
  double FirstIn(int row) const { return first - perRow * row; }
  double LastIn(int row) const { return last - perRow * row; }

  // Pixels have their colour in their middle, and the picture's first one lies behind its border.
  int At(int column, int row) const {
    constexpr double kShift = .5;
    return int((start + right * column + down * row + kShift) * (1 << kFraction));
  }
  int Step() const { return int(std::lround(right * (1 << kFraction))); }

  double start, right, down, perRow, first, last;
};

struct CopyJob {
  const SoftPicture& picture;
  const SoftArea& area;
  const Axis x, y;
  const bool isTinted;
  const Channels tint;

  void CopyPixels() const;
  void CopyUpright() const;
  template <bool kIsTinted>
  void CopyTurned() const;

private:
  Channels Tinted(Channels colors) const { return isTinted ? colors * tint >> 8 : colors; }
  int From(int row) const { return FirstFrom(std::max(x.FirstIn(row), y.FirstIn(row)), area.left, area.right); }
  int To(int row) const { return FirstFrom(std::min(x.LastIn(row), y.LastIn(row)), area.left, area.right); }
};

void CopyJob::CopyPixels() const {
  for (int row = area.top; row < area.bottom; ++row) {
    const int from = From(row), to = To(row);
    if (from >= to) continue;
    const std::uint32_t* pixel =
        &picture.pixels[std::size_t((y.At(from, row) >> kFraction) * picture.stride + (x.At(from, row) >> kFraction))];
    std::uint32_t* onto = area.At(from, row);
    int left = to - from;
    if (picture.isOpaque && !isTinted) {
      std::memcpy(onto, pixel, std::size_t(left) * sizeof *onto);
      continue;
    }
    for (; left > 1; left -= 2, onto += 2, pixel += 2) {
      std::uint64_t pair;
      std::memcpy(&pair, pixel, sizeof pair);
      if (pair == 0) continue;
      if (!isTinted && (pair & kAlphas) == kAlphas)
        std::memcpy(onto, &pair, sizeof pair);
      else
        PutPairOver(onto, Tinted(LoadPixels(pixel)));
    }
    if (left > 0) PutOver(*onto, Tinted(LoadPixels(pixel)));
  }
}

// Two neighbours at once, each between four pixels of the picture.
template <bool kIsTinted>
void CopyJob::CopyTurned() const {
  const int stepX = x.Step(), stepY = y.Step();
  const std::uint32_t* const pixels = picture.pixels.data();
  const std::ptrdiff_t stride = picture.stride;
  const auto pairOf = [](const std::uint32_t* pixel) {
    std::uint64_t pair;
    std::memcpy(&pair, pixel, sizeof pair);
    return pair;
  };
  for (int row = area.top; row < area.bottom; ++row) {
    const int from = From(row), to = To(row);
    if (from >= to) continue;
    // Of two types: else the compiler steps them as one vector, and takes half as long again.
    auto atX = unsigned(x.At(from, row));
    std::ptrdiff_t atY = y.At(from, row);
    const auto upperAt = [&](int further) {
      return pixels + ((atY + further * stepY) >> kFraction) * stride +
             ((atX + unsigned(further * stepX)) >> kFraction);
    };
    Channels firstY = EachChannel(int(atY)), nextY = EachChannel(int(atY) + stepY);
    Channels inX =
        __builtin_shufflevector(EachChannel(int(atX)), EachChannel(int(atX) + stepX), 0, 1, 2, 3, 8, 9, 10, 11);
    std::uint32_t* onto = area.At(from, row);
    for (int left = to - from; left > 0; left -= 2, onto += 2) {
      const std::uint32_t *const first = upperAt(0), *const next = left > 1 ? upperAt(1) : first;
      const std::uint64_t corners[] = {pairOf(first), pairOf(first + stride), pairOf(next), pairOf(next + stride)};
      if (corners[0] | corners[1] | corners[2] | corners[3]) {
        const Channels one = MixedBy(LoadPixels(first), LoadPixels(first + stride), firstY);
        const Channels other = MixedBy(LoadPixels(next), LoadPixels(next + stride), nextY);
        const Channels color = MixedBy(__builtin_shufflevector(one, other, 0, 1, 2, 3, 8, 9, 10, 11),
                                       __builtin_shufflevector(one, other, 4, 5, 6, 7, 12, 13, 14, 15), inX);
        if (left == 1)
          PutOver(*onto, kIsTinted ? color * tint >> 8 : color);
        else if (!kIsTinted && (corners[0] & corners[1] & corners[2] & corners[3] & kAlphas) == kAlphas)
          PutPair(onto, color);
        else
          PutPairOver(onto, kIsTinted ? color * tint >> 8 : color);
      }
      atX += unsigned(2 * stepX), atY += 2 * stepY;
      inX += EachChannel(2 * stepX), firstY += EachChannel(2 * stepY), nextY += EachChannel(2 * stepY);
    }
  }
}

// Each row of the frame lies between two rows of the picture: they become one before it is stretched.
void CopyJob::CopyUpright() const {
  static auto& mixed = *new std::vector<std::uint64_t>;  // pixels with four wide channels; kept for its memory
  mixed.resize(std::size_t(picture.stride + 1));
  const auto mixRow = [&](int atY, int from, int to) {
    const std::uint32_t* upper = &picture.pixels[std::size_t((atY >> kFraction) * picture.stride)];
    for (int column = from; column < to; column += 2) {
      const std::uint32_t* pair = upper + column;
      const Channels colors = Tinted(MixedBy(LoadPixels(pair), LoadPixels(pair + picture.stride), EachChannel(atY)));
      std::memcpy(&mixed[std::size_t(column)], &colors, sizeof colors);
    }
  };
  const auto pairAt = [&](int firstX, int nextX, Channels fractions) {
    Channels first, next;  // each with its right neighbour
    std::memcpy(&first, &mixed[std::size_t(firstX >> kFraction)], sizeof first);
    std::memcpy(&next, &mixed[std::size_t(nextX >> kFraction)], sizeof next);
    return MixedBy(__builtin_shufflevector(first, next, 0, 1, 2, 3, 8, 9, 10, 11),
                   __builtin_shufflevector(first, next, 4, 5, 6, 7, 12, 13, 14, 15), fractions);
  };

  const int step = x.Step();
  for (int row = area.top; row < area.bottom; ++row) {
    const int from = From(row), to = To(row);
    if (from >= to) continue;
    int at = x.At(from, row);
    const auto [low, high] = std::minmax({at, at + (to - from - 1) * step});
    mixRow(y.At(from, row), low >> kFraction, (high >> kFraction) + 2);

    Channels fractions = __builtin_shufflevector(EachChannel(at), EachChannel(at + step), 0, 1, 2, 3, 8, 9, 10, 11);
    std::uint32_t* onto = area.At(from, row);
    int left = to - from;
    const bool hidesAll = picture.isOpaque && !isTinted;
    for (; left > 1; left -= 2, onto += 2, at += step * 2, fractions += EachChannel(step * 2)) {
      const Channels pair = pairAt(at, at + step, fractions);
      hidesAll ? PutPair(onto, pair) : PutPairOver(onto, pair);
    }
    if (left > 0) PutOver(*onto, pairAt(at, at, fractions));
  }
}
}  // namespace

SoftPicture::SoftPicture(int width, int height, std::span<const std::uint32_t> colors)
    : serial(++lastSerial),
      width(width),
      height(height),
      stride(width + 2),
      pixels(std::size_t(stride) * std::size_t(height + 2) + 1),  // they are read in pairs
      filledFrom{float(width), float(height)} {
  const auto multiplied = [](std::uint32_t color) {  // no branch, no division: so it takes several at once
    const std::uint32_t alpha = color >> 24;
    const auto channel = [&](int shift) {
      const std::uint32_t product = (color >> shift & 255) * alpha;
      return (product + 1 + (product >> 8)) >> 8 << shift;  // product / 255
    };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
  };
  for (int y = 0; y < height; ++y) {
    const std::uint32_t* from = &colors[std::size_t(y) * std::size_t(width)];
    std::uint32_t* const row = &pixels[std::size_t(y + 1) * std::size_t(stride)];
    std::transform(from, from + width, row + 1, multiplied);
    row[0] = row[1], row[width + 1] = row[width];
    const auto seen = [](std::uint32_t pixel) { return pixel >> 24 > 0; };
    isOpaque = isOpaque && std::accumulate(row + 1, row + width + 1, ~0u, std::bit_and()) >> 24 == 255;
    const auto first = std::find_if(row + 1, row + width + 1, seen) - row;
    if (first > width) continue;
    const auto behind =
        std::find_if(std::reverse_iterator(row + width + 1), std::reverse_iterator(row + 1), seen).base() - row;
    filledFrom = {std::min(filledFrom.x, float(first - 2)), std::min(filledFrom.y, float(y - 1))};
    filledTo = {std::max(filledTo.x, float(behind)), float(y + 2)};
  }
  std::copy_n(&pixels[std::size_t(stride)], stride, pixels.data());
  std::copy_n(&pixels[std::size_t(height) * std::size_t(stride)], stride,
              &pixels[std::size_t(height + 1) * std::size_t(stride)]);
  pixels.back() = 0;
}

void SoftCopy(const SoftPicture& picture, const SoftMapping& mapping, const SoftArea& area, Color color) {
  const auto axis = [&](float Vec2::* part) {
    return Axis(mapping.start.*part, mapping.right.*part, mapping.down.*part,
                std::max(mapping.partStart.*part, picture.filledFrom.*part),
                std::min(mapping.partEnd.*part, picture.filledTo.*part));
  };
  const CopyJob job{picture, area, axis(&Vec2::x), axis(&Vec2::y), color != Color(), ToShares(color)};
  if (mapping.IsPixelByPixel()) return job.CopyPixels();
  if (mapping.IsUpright()) return job.CopyUpright();
  job.isTinted ? job.CopyTurned<true>() : job.CopyTurned<false>();
}

Channels ColorIn(const SoftPicture& picture, float x, float y) {
  constexpr float kShift = .5f;
  const int atX = int((std::clamp(x, 0.f, float(picture.width)) + kShift) * (1 << kFraction));
  const int atY = int((std::clamp(y, 0.f, float(picture.height)) + kShift) * (1 << kFraction));
  const std::uint32_t* upper = &picture.pixels[std::size_t((atY >> kFraction) * picture.stride + (atX >> kFraction))];
  const Channels both = MixedBy(LoadPixels(upper), LoadPixels(upper + picture.stride), EachChannel(atY));
  return MixedBy(both, __builtin_shufflevector(both, both, 4, 5, 6, 7, 0, 1, 2, 3), EachChannel(atX));
}
