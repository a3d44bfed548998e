// Some units are hit ten times a second, and more than three red flashes in that time are a danger to people with
// epilepsy.
//   if (flashLimit.Allows()) Start(FlashRoutine(color));
#pragma once
#include <optional>

#include "engine/objects/clock.h"

class FlashLimit {
public:
  bool Allows() {  // a flash that begins now
    constexpr double kBetween = .35;
    if (last && Time::now - *last < kBetween) return false;
    last = Time::now;
    return true;
  }

private:
  std::optional<double> last;
};
