// How one kind of particle is born and how it flies. A particle's place follows from its age alone, so nothing has to
// be stepped: one that nobody looks at costs nothing.
#pragma once
#include <string>
#include <vector>

#include "engine/base/color.h"
#include "engine/base/random.h"

struct Between {  // chance picks from this range; in files [low, high] or one number for both
  float low = 0, high = 0;
  float Pick(Random& dice) const { return low + (high - low) * dice.Unit(); }
};
template <>
struct TypeRules<Between> {
  static void Read(const Json& from, Between& to);
  static void Write(Json& to, const Between& from);
};

struct Particle {
  double born = 0;  // may lie ahead
  float life = 1;
  Vec2 at, speed;    // when it was born
  Vec2 scale{1, 1};  // of its object then
  float angle = 0, spin = 0, size = 1;
  float phase = 0;  // 0 to 1: where its swaying and tumbling begin
  int sprite = 0;   // which of the emitter's
};

struct ParticlePose {
  Vec2 at, scale{1, 1};
  float angle = 0;
  Color tint;
};

struct Emitter {                     // measures are canvas units, degrees counter-clockwise, seconds
  std::vector<std::string> sprites;  // each particle gets one of them

  int count = 0;   // born at once with each burst ...
  float rate = 0;  // ... and in each second that the effect plays
  float delay = 0;
  Between life{.5f, .5f};

  Vec2 at, area;  // born anywhere in an oval of this size
  float direction = 90, spread = 360;
  bool even = false;  // those of one burst share the spread evenly
  Between speed;
  float drag = 0;                   // the share of its speed that it loses in a second, roughly
  Vec2 pull;                        // gravity, wind
  float sway = 0, swaySeconds = 1;  // so far to both sides, as falling leaves do

  bool aimed = false;  // its upper end points to where it flies
  Between angle, spin;
  float tumble = 0;  // turns in a second over its own axis, as paper does

  Between size{1, 1};
  Vec2 stretch{1, 1};         // [1, 0.5] lays a ring on the ground
  std::vector<float> sizes;   // from birth to end, evenly spaced: each factor melts into the next
  std::vector<Color> colors;  // likewise; they multiply the sprite's own

  FIELDS(sprites, count, rate, delay, life, at, area, direction, spread, even, speed, drag, pull, sway, swaySeconds,
         aimed, angle, spin, tumble, size, stretch, sizes, colors)

  float Longest() const { return delay + life.high; }
  Particle Born(Random& dice, float shareOfBurst) const;  // at the middle, at time 0
  ParticlePose PoseOf(const Particle& particle, float age) const;
};

// A value from an evenly spaced list, `part` from 0 to 1; `otherwise` when the list is empty.
float Along(const std::vector<float>& values, float part, float otherwise);
Color Along(const std::vector<Color>& values, float part);
