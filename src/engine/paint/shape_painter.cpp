#include "engine/paint/shape_painter.h"

#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/paint/shapes.h"

namespace {
constexpr int kRampSteps = 256;

std::vector<Pixel> RampPixels(const std::vector<Color>& colors) {
  std::vector<Pixel> ramp;
  for (int i = 0; i < kRampSteps; ++i) {
    const float at = float(i) / (kRampSteps - 1) * float(colors.size() - 1);
    const std::size_t upper = std::size_t(at), lower = std::min(upper + 1, colors.size() - 1);
    const float share = at - float(upper);
    ramp.push_back(Pixel::Of(colors[upper]) * (1 - share) + Pixel::Of(colors[lower]) * share);
  }
  return ramp;
}

// Walks over the rows of a picture. Where the shape's edge is far it needs no distances: it steps over clear parts and
// fills inner ones in runs.
template <class Shape>
class ShapePainter {
public:
  ShapePainter(Picture& picture, const RecipeLayer& layer, Shape& shape, Vec2 size, float density)
      : picture(picture),
        layer(layer),
        shape(shape),
        size(size),
        density(density),
        unit(1 / density),
        middle{float(picture.Width()) / 2 + layer.at.x * density, float(picture.Height()) / 2 - layer.at.y * density},
        right(Vec2{1, 0}.Turned(-layer.turn)),
        ramp(RampPixels(layer.fill.colors.empty() ? std::vector{Color::Named("ink")} : layer.fill.colors)),
        light(Pixel::Of(layer.light.color)),
        dark(Pixel::Of(layer.dark.color)),
        stroke(Pixel::Of(layer.stroke.color)),
        ink(Pixel::Of(Color::Named("ink"))),
        outerEdge(layer.stroke.width + unit),
        innerEdge(std::max({layer.light.width, layer.dark.width, layer.soft}) + unit) {
    const bool isEven = !layer.radial && !layer.rays && layer.bricks[0] <= 0 && layer.turn == 0;
    const bool hasSpots = layer.spots[0] > 0;
    isPlain = isEven && !hasSpots;
    if (isEven && hasSpots) spots.emplace(kPatches, ColumnsInClouds());
  }

  void Paint() {
    Vec2 reach = shape.reach + Vec2{outerEdge, outerEdge};
    if (layer.turn != 0) reach = Vec2{1, 1} * reach.Length();
    reach = reach * density;
    const int left = int(std::max(0.f, middle.x - reach.x)), top = int(std::max(0.f, middle.y - reach.y));
    const int end = int(std::min(float(picture.Width()), middle.x + reach.x + 1));
    const int bottom = int(std::min(float(picture.Height()), middle.y + reach.y + 1));
    for (int y = top; y < bottom; ++y) PaintRow(y, left, end);
  }

private:
  Picture& picture;
  const RecipeLayer& layer;
  Shape& shape;
  Vec2 size;
  float density, unit;
  Vec2 middle, right;  // of the shape, in pixels; its own x direction
  std::vector<Pixel> ramp;
  Pixel light, dark, stroke, ink;
  float outerEdge, innerEdge;         // how far outside and inside of its edge something changes
  static constexpr int kPatches = 1;  // their seed
  static constexpr float kSteep = 8;  // of their edges
  Clouds patches{kPatches};
  Noise stones{3};
  bool isPlain = false;            // each row has one colour
  std::optional<CloudRows> spots;  // ... but for these: then they are found row by row

  Vec2 InShape(int x, int y) const {
    const Vec2 away = Vec2{float(x) + .5f - middle.x, middle.y - float(y) - .5f} * unit;
    return {away.x * right.x + away.y * right.y, away.y * right.x - away.x * right.y};
  }

  void PaintRow(int y, int x, int end) {
    while (x < end) {
      const Vec2 at = InShape(x, y);
      const float distance = shape.Distance(at.x, at.y);
      if (distance > outerEdge) {
        x += Steps(distance - outerEdge, end - x);
      } else if (distance < -innerEdge) {
        const int next = x + Steps(-distance - innerEdge, end - x);
        Fill(y, x, next);
        x = next;
      } else {
        PaintEdge(picture.At(x++, y), at, distance);
      }
    }
  }

  int Steps(float clear, int most) const { return std::clamp(int(clear * shape.trust * density), 1, most); }

  void Fill(int y, int x, int end) {
    if (isPlain) {
      const Pixel color = WithStroke(ColorAt(InShape(x, y)), 1);
      if (color.a >= 1)
        std::fill_n(&picture.At(x, y), end - x, color);
      else if (color.a > 0)
        for (; x < end; ++x) picture.At(x, y) = color.Over(picture.At(x, y));
    } else if (spots) {
      FillSpots(y, x, end);
    } else {
      for (; x < end; ++x) {
        const Vec2 at = InShape(x, y);
        const Pixel color = WithStroke(Textured(at, 1), 1);
        if (color.a > 0) picture.At(x, y) = color.Over(picture.At(x, y));
      }
    }
  }

  void FillSpots(int y, int x, int end) {
    const Vec2 at = InShape(x, y);
    const Pixel color = ColorAt(at);
    spots->Enter(InClouds(at).y);
    for (; x < end; ++x) {
      const Pixel spot = WithStroke(color * SpotCover(spots->At(x, LeastCloud())), 1);
      if (spot.a > 0) picture.At(x, y) = spot.Over(picture.At(x, y));
    }
  }

  std::vector<float> ColumnsInClouds() const {
    std::vector<float> columns;
    for (int x = 0; x < picture.Width(); ++x) columns.push_back(InClouds(InShape(x, 0)).x);
    return columns;
  }
  Vec2 InClouds(Vec2 at) const { return {at.x / layer.spots[0] + 40, at.y / layer.spots[0] + 40}; }
  float LeastCloud() const { return layer.spots[1] - .5f / kSteep; }
  float SpotCover(float cloud) const { return Smooth((cloud - layer.spots[1]) * kSteep + .5f); }

  float Cover(float distance) const { return std::clamp(.5f - distance * density, 0.f, 1.f); }

  void PaintEdge(Pixel& pixel, Vec2 at, float distance) {
    const float cover = layer.soft > 0 ? Smooth(-distance / layer.soft) : Cover(distance);
    Pixel color = cover > 0 ? Textured(at, cover) : Pixel{};
    if (cover > 0 && layer.dark.width > 0)  // the shape without itself moved up
      color = (dark * (cover * (1 - Cover(shape.Distance(at.x, at.y - layer.dark.width))))).Over(color);
    if (cover > 0 && layer.light.width > 0)
      color = (light * (cover * (1 - Cover(shape.Distance(at.x, at.y + layer.light.width))))).Over(color);
    color = WithStroke(color, Cover(distance - layer.stroke.width));
    if (color.a > 0) pixel = color.Over(pixel);
  }

  // The stroke is a wider shape below: it shows through a clear fill.
  Pixel WithStroke(Pixel color, float cover) const {
    return layer.stroke.width > 0 && color.a < 1 ? color.Over(stroke * cover) : color;
  }

  Pixel ColorAt(Vec2 at) const {
    const float share = layer.radial ? Vec2{at.x / size.x, at.y / size.y}.Length() * 2 : .5f - at.y / size.y;
    return ramp[std::size_t(std::clamp(share, 0.f, 1.f) * (kRampSteps - 1))];
  }

  Pixel Textured(Vec2 at, float cover) {
    if (isPlain) return ColorAt(at) * cover;
    if (layer.rays) cover *= Smooth(std::sin(std::atan2(at.y, at.x) * float(layer.rays)) * 3 + .5f);
    if (layer.spots[0] > 0 && cover > 0) {
      const Vec2 place = InClouds(at);
      cover *= SpotCover(patches.At(place.x, place.y, LeastCloud()));
    }
    if (cover <= 0) return {};
    const Pixel color = ColorAt(at) * cover;
    return layer.bricks[0] > 0 ? (ink * (cover * BrickShade(at))).Over(color) : color;
  }

  float BrickShade(Vec2 at) {  // dark joints, and every stone a little different
    const auto [width, height] = layer.bricks;
    const float row = std::floor(at.y / height), down = at.y / height - row;
    const float across = at.x / width + (int(row) & 1 ? .5f : 0) + 100, column = std::floor(across);
    const float joint =
        std::min(std::min(across - column, column + 1 - across) * width, std::min(down, 1 - down) * height);
    return std::lerp(.34f, .16f * stones.At(column * 7, row * 7), std::clamp(joint - 1, 0.f, 1.f));
  }
};
}  // namespace

void PaintShape(Picture& picture, const RecipeLayer& layer, Vec2 size, float density) {
  if (size.x <= 0 || size.y <= 0) return;
  const auto paint = [&](auto shape) { ShapePainter(picture, layer, shape, size, density).Paint(); };
  const auto [wave, height] = layer.wave;
  if (!layer.corners.empty()) return paint(Polygon(layer.corners, layer.radius));
  if (layer.shape == "round") return paint(RoundBox(size, layer.radius));
  if (layer.shape == "border") return paint(Border(size, layer.radius, layer.band));
  if (layer.shape == "oval") return paint(Oval(size));
  if (layer.shape == "ring") return paint(Ring(size, layer.band));
  if (layer.shape == "pie") return paint(Pie(size, layer.value));
  if (layer.shape == "star") return paint(Star(size, layer.points, layer.inner, layer.radius));
  if (layer.shape == "hills") return paint(Hills(wave, height, layer.seed));
  if (layer.shape == "lane") return paint(Lane(size.x, wave, height, layer.seed));
  throw std::runtime_error("there is no shape \"" + layer.shape + "\"");
}
