#include "engine/draw/png.h"

#include <SDL_surface.h>
#include <zlib.h>

#include <fstream>
#include <stdexcept>
#include <vector>

namespace {
using Bytes = std::vector<std::uint8_t>;
constexpr int kFastPacking = 1;

void AddNumber(Bytes& to, std::size_t number) {
  for (const int shift : {24, 16, 8, 0}) to.push_back(std::uint8_t(number >> shift));
}

void AddChunk(Bytes& to, const char* kind, const Bytes& data) {
  AddNumber(to, data.size());
  const std::size_t start = to.size();
  to.insert(to.end(), kind, kind + 4);
  to.insert(to.end(), data.begin(), data.end());
  AddNumber(to, crc32(0, &to[start], uInt(to.size() - start)));
}

// Red, green and blue of a row's pixels, as what is new beside the row above: most then are 0.
class Rows {
public:
  explicit Rows(std::size_t width) : row(width * 3), above(row.size()), changes(row.size() + 1) {}

  Bytes& Next(const std::uint32_t* pixels) {
    constexpr std::uint8_t kFromAbove = 2;
    changes[0] = kFromAbove;
    for (std::size_t i = 0; i < row.size(); ++i) {
      row[i] = std::uint8_t(pixels[i / 3] >> (16 - i % 3 * 8));
      changes[i + 1] = std::uint8_t(row[i] - above[i]);
    }
    row.swap(above);
    return changes;
  }

private:
  Bytes row, above, changes;
};

Bytes Pack(const SDL_Surface& picture) {
  Bytes packed, part(1 << 16);
  z_stream stream{};
  deflateInit(&stream, kFastPacking);
  Rows rows(std::size_t(picture.w));
  for (int y = 0; y < picture.h; ++y) {
    Bytes& row = rows.Next(static_cast<const std::uint32_t*>(picture.pixels) + std::ptrdiff_t(y) * picture.pitch / 4);
    stream.next_in = row.data(), stream.avail_in = uInt(row.size());
    do {
      stream.next_out = part.data(), stream.avail_out = uInt(part.size());
      deflate(&stream, y + 1 == picture.h ? Z_FINISH : Z_NO_FLUSH);
      packed.insert(packed.end(), part.begin(), part.end() - stream.avail_out);
    } while (stream.avail_out == 0);
  }
  deflateEnd(&stream);
  return packed;
}
}  // namespace

void SavePng(const SDL_Surface& picture, const std::string& file) {
  Bytes head, whole{0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'};
  AddNumber(head, std::size_t(picture.w));
  AddNumber(head, std::size_t(picture.h));
  head.insert(head.end(), {8, 2, 0, 0, 0});  // bits of each part, red with green and blue
  AddChunk(whole, "IHDR", head);
  AddChunk(whole, "IDAT", Pack(picture));
  AddChunk(whole, "IEND", {});
  std::ofstream to(file, std::ios::binary);
  to.write(reinterpret_cast<const char*>(whole.data()), std::streamsize(whole.size()));
  if (!to.flush()) throw std::runtime_error("can't write " + file);
}
