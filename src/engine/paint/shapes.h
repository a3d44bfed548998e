// Shapes as distances from their edge: negative inside. Soft edges, rims and glows all come from that one number.
// `reach` says how far from its middle a shape goes. An edge is never nearer than the distance times `trust`, so
// whoever paints may step over that many units at once.
#pragma once
#include <algorithm>
#include <array>
#include <climits>
#include <cmath>

#include "engine/paint/recipe.h"

inline constexpr float kEverywhere = 1e6f;

inline float Smooth(float share) {  // 0 to 1 without corners
  share = std::clamp(share, 0.f, 1.f);
  return share * share * (3 - 2 * share);
}

// Soft bumps, one a unit, from 0 to 1. It remembers what the last place had in common with its neighbours of that row.
class Noise {
public:
  explicit Noise(int seed) : seed(seed) {}
  float At(float x, float y) {
    const int i = Floor(x);
    if (i != column || y != row) Enter(i, y);
    return left + (right - left) * Smooth(x - float(i));
  }
  float Edge(int x, float y) const;  // where a cell begins

  static int Floor(float value) { return int(value) - (value < float(int(value))); }

private:
  int seed;
  int column = INT_MIN;
  float row = 0;
  float left = 0, right = 0;  // at the edges of its cell

  float Corner(int x, int y) const;
  void Enter(int newColumn, float newRow);
};

class Clouds {  // the same with finer bumps on it
public:
  explicit Clouds(int seed) : coarse(seed), middle(seed + 1), fine(seed + 2) {}
  float At(float x, float y, float least = 0) {  // somewhere below `least` it doesn't look closer
    return Mixed([&] { return coarse.At(x, y); }, [&] { return middle.At(x * 2, y * 2); },
                 [&] { return fine.At(x * 4, y * 4); }, least);
  }
  template <class Coarse, class Middle, class Fine>
  static float Mixed(Coarse coarse, Middle middle, Fine fine, float least) {
    const float seen = coarse() * 4;
    if (seen + 3 < least * 7) return 0;
    const float closer = seen + middle() * 2;
    return closer + 1 < least * 7 ? 0 : (closer + fine()) * (1 / 7.f);
  }

private:
  Noise coarse, middle, fine;
};

// The same clouds for whole rows of a picture: where its columns lie between two bumps never changes.
class CloudRows {
public:
  CloudRows(int seed, const std::vector<float>& columns)  // the place of each
      : coarse(seed, columns, 1), middle(seed + 1, columns, 2), fine(seed + 2, columns, 4) {}
  void Enter(float y) { coarse.Enter(y), middle.Enter(y * 2), fine.Enter(y * 4); }
  float At(int column, float least) const {
    return Clouds::Mixed([&] { return coarse.At(column); }, [&] { return middle.At(column); },
                         [&] { return fine.At(column); }, least);
  }

private:
  class Rows {
  public:
    Rows(int seed, const std::vector<float>& columns, float scale);
    void Enter(float y);
    float At(int column) const {
      const auto [cell, share] = places[std::size_t(column)];
      return edges[cell] + (edges[cell + 1] - edges[cell]) * share;
    }

  private:
    struct Place {
      std::size_t cell;
      float share;
    };
    Noise noise;
    int first = 0;  // cell
    std::vector<Place> places;
    float row = NAN;
    std::vector<float> edges;  // of the cells, in this row
  } coarse, middle, fine;
};

struct RoundBox {
  explicit RoundBox(Vec2 size, float radius)
      : reach(size * .5f),
        radius(std::min({radius, reach.x, reach.y})),
        inner(reach - Vec2{this->radius, this->radius}) {}
  float Distance(float x, float y) const {
    const float right = std::fabs(x) - inner.x, above = std::fabs(y) - inner.y;
    if (right <= 0 || above <= 0) return std::max(right, above) - radius;
    return std::sqrt(right * right + above * above) - radius;
  }
  Vec2 reach;
  float trust = 1;

private:
  float radius;
  Vec2 inner;
};

struct Border {  // the edge of a RoundBox
  Border(Vec2 size, float radius, float wide) : reach(size * .5f), box(size, radius), half(wide / 2) {}
  float Distance(float x, float y) const { return std::fabs(box.Distance(x, y) + half) - half; }
  Vec2 reach;
  float trust = 1;

private:
  RoundBox box;
  float half;
};

struct Oval {
  explicit Oval(Vec2 size)
      : reach(size * .5f),
        trust(std::min(size.x, size.y) / std::max(size.x, size.y)),
        inverse{1 / reach.x, 1 / reach.y} {}
  float Distance(float x, float y) const {
    const float u = x * inverse.x, v = y * inverse.y, s = u * inverse.x, t = v * inverse.y;
    const float away = std::sqrt(u * u + v * v), steep = std::sqrt(s * s + t * t);
    return steep > 0 ? away * (away - 1) / steep : -reach.y;
  }
  Vec2 reach;
  float trust;

private:
  Vec2 inverse;
};

struct Ring {
  Ring(Vec2 size, float wide) : reach(size * .5f), half(wide / 2) {}
  float Distance(float x, float y) const { return std::fabs(std::sqrt(x * x + y * y) - reach.x + half) - half; }
  Vec2 reach;
  float trust = 1;

private:
  float half;
};

struct Pie {  // the part of a disc that is left of a countdown, clockwise from the top
  Pie(Vec2 size, float share) : reach(size * .5f), isMoreThanHalf(share > .5f), end(Vec2{0, 1}.Turned(-360 * share)) {}
  float Distance(float x, float y) const {
    const float first = -x, second = x * end.y - y * end.x;
    const float cut = isMoreThanHalf ? std::min(first, second) : std::max(first, second);
    return std::max(std::sqrt(x * x + y * y) - reach.x, cut);
  }
  Vec2 reach;
  float trust = 1;

private:
  bool isMoreThanHalf;
  Vec2 end;
};

struct Polygon {
  Polygon(std::vector<Vec2> corners, float radius);
  float Distance(float x, float y) const;
  Vec2 reach;
  float trust = 1;

private:
  struct Side {
    Vec2 from, along;
    float end;      // its height, to the bit where the next side starts
    float inverse;  // of the squared length
  };
  std::vector<Side> sides;
  float radius;
};
Polygon Star(Vec2 size, int points, float inner, float radius);

struct Hills {  // everything below a wavy line
  Hills(float wave, float height, int seed)
      : trust(.8f / (1 + 6 * height / wave)), wave(wave), height(height), clouds(seed) {}
  float Distance(float x, float y) { return (y - (clouds.At(x / wave + 50, .5f) - .5f) * 2 * height) * .8f; }
  Vec2 reach{kEverywhere, kEverywhere};
  float trust;

private:
  float wave, height;
  Clouds clouds;
};

struct Lane {  // a band from top to bottom with wavy edges
  Lane(float width, float wave, float depth, int seed)
      : half(width / 2), wave(wave), depth(depth), noise(seed), clouds(seed) {}
  float Distance(float x, float y) {
    if (y != row) Enter(y);
    return std::fabs(x + middle) - half + (x > 0 ? right : left);
  }
  Vec2 reach{kEverywhere, kEverywhere};
  float trust = .8f;  // the two edges are waves of their own

private:
  float half, wave, depth;
  Noise noise;
  Clouds clouds;
  float row = NAN;
  float middle = 0, left = 0, right = 0;  // how far it is aside in this row, and how much wider at each edge

  void Enter(float y) {
    const auto edge = [&](float side) { return (clouds.At(y / 110 + side, 2) - .5f) * depth; };
    row = y;
    middle = (noise.At(y / wave + 9, 1) - .5f) * depth * 2;
    left = edge(0), right = edge(70);
  }
};
