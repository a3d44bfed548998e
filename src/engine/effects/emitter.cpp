#include "engine/effects/emitter.h"

#include <algorithm>

namespace {
constexpr float kFullTurn = 360;

struct Step {  // where a part of a list lies: between `index` and the next one
  std::size_t index;
  float share;
};
Step StepIn(std::size_t count, float part) {
  const float place = std::clamp(part, 0.f, 1.f) * float(count - 1);
  const std::size_t index = std::min(std::size_t(place), count - 2);
  return {index, place - float(index)};
}

Vec2 Direction(float degrees) { return {std::cos(degrees * kRadians), std::sin(degrees * kRadians)}; }
}  // namespace

void TypeRules<Between>::Read(const Json& from, Between& to) {
  Vec2 range;
  TypeRules<Vec2>::Read(from, range);
  to = {range.x, range.y};
}
void TypeRules<Between>::Write(Json& to, const Between& from) { TypeRules<Vec2>::Write(to, {from.low, from.high}); }

float Along(const std::vector<float>& values, float part, float otherwise) {
  if (values.size() < 2) return values.empty() ? otherwise : values.front();
  const Step step = StepIn(values.size(), part);
  return values[step.index] + (values[step.index + 1] - values[step.index]) * step.share;
}

Color Along(const std::vector<Color>& values, float part) {
  if (values.size() < 2) return values.empty() ? Color{} : values.front();
  const Step step = StepIn(values.size(), part);
  return values[step.index].Mixed(values[step.index + 1], step.share);
}

Particle Emitter::Born(Random& dice, float shareOfBurst) const {
  Particle particle;
  particle.born = delay;
  particle.life = life.Pick(dice);
  particle.at = at + dice.InCircle() * area * .5f;
  const float share = even ? shareOfBurst : dice.Unit();
  particle.speed = Direction(direction + spread * (share - .5f)) * speed.Pick(dice);
  particle.angle = angle.Pick(dice);
  particle.spin = spin.Pick(dice);
  particle.size = size.Pick(dice);
  particle.phase = dice.Unit();
  particle.sprite = sprites.empty() ? 0 : dice.Index(int(sprites.size()));
  return particle;
}

ParticlePose Emitter::PoseOf(const Particle& particle, float age) const {
  const float part = particle.life > 0 ? age / particle.life : 1;
  Vec2 way = particle.speed * age + pull * (age * age / 2), speed = particle.speed + pull * age;
  if (drag > 0) {  // the speed nears the one at which pull and drag are even
    const Vec2 last = pull * (1 / drag), lost = particle.speed - last;
    const float left = std::exp(-drag * age);
    way = last * age + lost * ((1 - left) / drag);
    speed = last + lost * left;
  }
  const float size = particle.size * Along(sizes, part, 1);
  ParticlePose pose{.at = particle.at + way, .scale = particle.scale * stretch * size, .tint = Along(colors, part)};
  if (sway != 0) pose.at.x += sway * std::sin((age / swaySeconds + particle.phase) * kFullTurn * kRadians);
  if (tumble != 0) pose.scale.y *= std::cos((age * tumble + particle.phase) * kFullTurn * kRadians);
  pose.angle = particle.angle + particle.spin * age;
  if (aimed && speed != Vec2{}) pose.angle += std::atan2(speed.y, speed.x) / kRadians - 90;
  return pose;
}
