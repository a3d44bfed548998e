// The engine's clocks count frames, never the wall clock: a battle runs the same however fast the machine is.
#pragma once
#include <cmath>
#include <cstdint>

struct Time {
  // They start at 100 s, so that "last time" fields that begin at 0 lie well in the past.
  static inline double now = 100;   // game time: stops at scale 0
  static inline double real = 100;  // goes on while the game is paused
  static inline float scale = 1;    // 0 pauses, 2 is double speed
  static inline int rate = 60;      // frames a second, set by the scenes
  static inline std::uint64_t frames = 0;

  static inline float frame = 0;      // game seconds of this frame
  static inline float realFrame = 0;  // real seconds of this frame
  static inline float step = 0;       // game seconds of one physics step

  static void Reset() {
    now = real = 100;
    scale = 1;
    rate = 60;
    frames = 0;
    frame = realFrame = step = 0;
  }

  // The one tolerance: sums of frames meet a due time up to noise, so 0.1 s is always the same number of frames.
  static std::int64_t Tick(double seconds) { return std::int64_t(seconds * 1e4 + .5); }
  static constexpr std::int64_t kToleranceTicks = 1;
  static bool Reached(double clock, double due) { return Tick(due) <= Tick(clock) + kToleranceTicks; }
};
