/*
 * Computes how attack grows with level, in damage per second, and turns it back into attack per
 * hit at the end. Results are kept for the whole run.
 */
#include "data/units/unit_growth.h"

namespace {
// The multiples of 20 must be tested first: 100 is also a multiple of 5 but counts 8 times, 85
// counts 5 times, 40 counts 3 times and 41 once.
float WorthOfAttackLevel(int gained) {
  if (gained % 20 == 0 && gained >= 20 && gained <= 60) return 3;
  if (gained % 20 == 0 && gained >= 80 && gained <= 180) return 8;
  return gained % 5 == 0 && gained >= 85 && gained <= 195 ? 5 : 1;
}
}  // namespace

// Random teams are built by computing thousands of heroes, so what has been computed is kept.
float UnitGrowth::Steep(int level) {
  // The index is the level, so it must not be negative.
  static std::vector<float> powers;
  while (int(powers.size()) <= level) powers.push_back(std::pow(float(powers.size()), 2.67f));
  return powers[std::size_t(level)];
}

float UnitGrowth::Attack(const BaseStats& base, Tier tier, Quality quality, int level, const float (&divisors)[6]) {
  constexpr float kGrowthRate = 0.05f;
  const float damagePerSecond = base.attack * base.attackPerSecond;
  const float start = std::pow(StatsUtils::dpsBaseMultiply, float(quality)) * damagePerSecond;
  const float growth = std::pow(StatsUtils::dpsBaseGrowthMultiply, float(quality)) * (damagePerSecond * kGrowthRate);
  const float divisor = divisors[Grade(quality)];
  const auto valueAt = [&](int gained) {
    return float(gained) + ((start + growth * float(gained)) + Steep(gained) / divisor);
  };
  // The key holds all that the sum depends on; whatever else valueAt comes to read must join it.
  // Tier and attack speed are applied afterwards and can stay out.
  static std::map<std::tuple<float, float, float, int>, float> known;
  const auto [grown, isNew] = known.try_emplace({start, growth, divisor, level});
  if (isNew) grown->second = Grown(start, level, valueAt, WorthOfAttackLevel);
  return grown->second * (tier == Tier::SR ? 1.2f : 1.0f) / base.attackPerSecond;
}
