/*
 * Emits and draws short-lived sprites from the clock alone, with nothing simulated between
 * pictures. Play sets a time window; each Draw finds the bursts and steady births that fell due
 * since emittedUntil, adds them with their true birth times, drops the expired and poses the rest
 * by age. The end is a separate delay planned by EndAt, so `done` needs no picture. A newer plan
 * or a Clear outdates it.
 */
#include "engine/effects/particles.h"

#include <algorithm>
#include <limits>

#include "engine/effects/ground.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(Particles)

namespace {
constexpr double kNever = std::numeric_limits<double>::infinity();
constexpr double kLongestStep = .1;  // a source that was not drawn for longer has jumped, not moved

// How many of a steady row have come after so many seconds, the first one at 0.
int CountAt(double seconds, double rate) { return seconds < 0 ? 0 : int(seconds * rate) + 1; }
}  // namespace

double Particles::Now() const { return realTime ? Time::real : Time::now; }

float Particles::Longest() const {
  float longest = 0;
  for (const Emitter& emitter : emitters) longest = std::max(longest, emitter.Longest());
  return longest;
}

// With a rate, births go on until `seconds` are over: 2 seconds and a longest flight of .5 make
// 2.5, while a burst alone makes .5.
float Particles::Length() const {
  if (loops) throw std::runtime_error(object.name + " has no length: it loops");
  float length = 0;
  for (const Emitter& emitter : emitters)
    length = std::max(length, emitter.Longest() + (emitter.rate > 0 ? seconds : 0));
  return length;
}

std::vector<std::string> Particles::SpriteNames() const {
  std::vector<std::string> names;
  for (const Emitter& emitter : emitters) names.insert(names.end(), emitter.sprites.begin(), emitter.sprites.end());
  return names;
}

// ---- what it is told
void Particles::OnEnable() {
  Clear();
  // One number from `looks` seeds the whole showing, so how many pictures are drawn later doesn't
  // change what `looks` gives to others.
  dice.Seed(std::uint64_t(looks.Index(std::numeric_limits<int>::max())));
  if (plays) Play();
}

void Particles::Play() {
  playsFrom = Now();
  playsUntil = loops ? kNever : playsFrom + double(seconds);
  emittedUntil = -kNever;
  EndAt(loops ? kNever : playsFrom + double(Length()));
}

void Particles::Stop() {
  if (playsUntil <= Now()) return;
  playsUntil = Now();
  EndAt(Now() + double(Longest()));
}

void Particles::Clear() {
  for (Flying& each : flying) each.particles.clear();
  playsUntil = -kNever;
  ++ending;
}

// A delay stays planned once it is given, so the counter decides whether it still counts. It goes
// up for a loop too, which outdates the end of an earlier Play.
void Particles::EndAt(double time) {
  const auto end = [this, planned = ++ending] {
    if (planned == ending) done();
  };
  if (time == kNever) return;
  const float wait = float(time - Now());
  realTime ? AfterReal(wait, end) : After(wait, end);
}

// ---- what a picture needs
Particles::Source Particles::SourceAt(Vec2 world, const Place& place) const {
  // With `follows`, particles fly in the object's own units and Draw applies its scale and angle.
  // Otherwise both are fixed at birth, with the ground's scale divided out because Draw multiplies
  // it in again.
  const Place ground = GroundUnder(*this, place);
  if (follows) return {place.ToUnits(ground.Moved(world * kUnitsInWorldUnit).at), {1, 1}, 0};
  return {world * kUnitsInWorldUnit, place.scale * (1 / ground.scale.x), place.angle};
}

void Particles::Emit(std::size_t index, double time, float shareOfBurst, const Source& source) {
  const Emitter& emitter = emitters[index];
  Flying& own = flying[index];
  if (own.sprites.empty())
    for (const std::string& sprite : emitter.sprites) own.sprites.push_back(&FindSprite(sprite));
  if (own.sprites.empty()) return;
  Particle particle = emitter.Born(dice, shareOfBurst);
  particle.born += time;
  particle.at = source.at + (particle.at * source.scale).Turned(source.angle);
  particle.speed = (particle.speed * source.scale).Turned(source.angle);
  particle.scale = source.scale;
  own.particles.push_back(particle);
}

void Particles::EmitBurst(double time, const Source& source) {
  // Four particles get the shares .125, .375, .625 and .875.
  for (std::size_t i = 0; i < emitters.size(); ++i)
    for (int k = 0; k < emitters[i].count; ++k) Emit(i, time, (float(k) + .5f) / float(emitters[i].count), source);
}

// All that has come since the last picture, along the way that the object has made since.
void Particles::EmitSteadily(double from, double to, const Place& place) {
  const Source now = SourceAt(object.World(), place);
  const Vec2 before = to - from < kLongestStep ? SourceAt(lastWorld, place).at : now.at;
  for (std::size_t i = 0; i < emitters.size(); ++i) {
    const double rate = double(emitters[i].rate);
    if (rate <= 0) continue;
    // At rate 10, from .05 to .25 s after the start, the counts are 1 and 3: births 1 and 2 come,
    // at .1 and .2 s.
    for (int k = CountAt(from - playsFrom, rate), end = CountAt(to - playsFrom, rate); k < end; ++k) {
      const double time = playsFrom + k / rate;
      Source source = now;
      // A birth .01 s before the end of a .05 s gap lies a fifth of the way back.
      source.at += (before - now.at) * float((to - time) / std::max(to - from, 1e-6));
      Emit(i, time, dice.Unit(), source);
    }
  }
}

void Particles::EmitNew(const Place& place) {
  const double now = Now(), to = std::min(now, playsUntil);
  const double from = std::max(emittedUntil, now - double(Longest()) - kLongestStep);  // older ones have gone
  if (to >= playsFrom && to > from) {
    // Without a loop the period is infinite, so the count stays 1 from the start on: a single
    // burst. Its time is playsFrom itself, as 0 times infinity is not a number.
    const double period = loops && seconds > 0 ? double(seconds) : kNever;
    const auto bursts = [&](double time) { return CountAt(time - playsFrom, 1 / period); };
    for (int k = bursts(from); k < bursts(to); ++k)
      EmitBurst(k == 0 ? playsFrom : playsFrom + k * period, SourceAt(object.World(), place));
    EmitSteadily(from, to, place);
    emittedUntil = to;
  }
  lastWorld = object.World();
}

void Particles::Draw(Pen& pen, const Place& place) {
  flying.resize(emitters.size());
  EmitNew(place);
  const double now = Now();
  const Place ground = follows ? place : GroundUnder(*this, place);
  for (std::size_t i = 0; i < emitters.size(); ++i) {
    std::erase_if(flying[i].particles, [&](const Particle& each) { return each.born + double(each.life) <= now; });
    for (const Particle& particle : flying[i].particles) {
      if (particle.born > now) continue;
      const ParticlePose pose = emitters[i].PoseOf(particle, float(now - particle.born));
      const Place own = ground.Moved(pose.at).Turned(pose.angle).Scaled(pose.scale).Tinted(pose.tint);
      pen.DrawSprite(*flying[i].sprites[std::size_t(particle.sprite)], own);
    }
  }
}
