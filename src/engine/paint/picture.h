// A picture in memory that is being painted. Colours are premultiplied by alpha, so pictures can be added and smoothed.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/color.h"
#include "engine/paint/pixels.h"

struct Pixel {
  float r = 0, g = 0, b = 0, a = 0;

  static Pixel Of(Color color) { return {color.r * color.a, color.g * color.a, color.b * color.a, color.a}; }
  Pixel operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
  Pixel operator+(Pixel other) const { return {r + other.r, g + other.g, b + other.b, a + other.a}; }
  Pixel Over(Pixel under) const { return *this + under * (1 - a); }
};

class Picture {
public:
  Picture() = default;
  Picture(int width, int height) : width(width), height(height), pixels(std::size_t(width) * std::size_t(height)) {}

  int Width() const { return width; }
  int Height() const { return height; }
  Pixel& At(int x, int y) { return pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)]; }
  const Pixel& At(int x, int y) const { return const_cast<Picture*>(this)->At(x, y); }
  Pixel Get(int x, int y) const { return x < 0 || y < 0 || x >= width || y >= height ? Pixel{} : At(x, y); }
  std::vector<Pixel>& Pixels() { return pixels; }
  const std::vector<Pixel>& Pixels() const { return pixels; }

  // Puts another picture over this one with its upper left corner at x, y.
  void Add(const Picture& other, int x, int y, float alpha = 1);

  // All in pixels of this picture.
  void Outline(float width, Color color);  // under and around everything painted so far
  void Shadow(float drop, float softness, float strength,
              Color color);  // the same picture, lowered and blurred, under it

  // For a texture: with straight alpha. Clear pixels take their neighbours' colour, or smoothing darkens
  // edges.
  TexturePixels ToTexture() const;

private:
  int width = 0, height = 0;
  std::vector<Pixel> pixels;
};
