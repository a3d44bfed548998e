// A small battle at its fullest, the same in several programs, so that the engine's speed can be held against others.
// The programs share these numbers and the line that they print. y grows downwards, 60 steps a second, no drawing.
//
// 1. The lane is 7.2 x 12.8. The castle's box covers its width from y = 11.8 down.
// 2. The first enemies start above the top edge, in a column as deep as their way; they overlap freely and walk down.
//    Body: a box. Feet: a circle that reports the castle.
// 3. An enemy that touches the castle stands there and can still be shot. Only a dead one is replaced, at y = 0.
// 4. Every enemy has a script step each frame, and its own timer that heals it by 1.
// 5. Four shooters on the wall fire every 6th step at the nearest enemy. A bullet takes 1 HP from the first body it
//    enters (of several at once: the nearest) and is used again.
#pragma once
#include <cstdio>
#include <ctime>
#include <random>

constexpr float kStep = 1 / 60.f, kWidth = 7.2f, kHeight = 12.8f, kCastleTop = 11.8f, kColumn = 11.3f;
constexpr float kWalk = 0.9f, kHalfWidth = 0.4f, kHalfHeight = 0.6f, kFeetRadius = 0.5f;
constexpr float kMaxHp = 20, kHealEvery = 0.5f;
constexpr float kBulletSpeed = 20, kBulletRadius = 0.1f;
constexpr float kShooterX[] = {0.9f, 2.7f, 4.5f, 6.3f};
constexpr int kFireEvery = 6;  // steps

// The same row of numbers in every program.
class CrowdRandom {
public:
  float operator()(float low, float high) { return low + (high - low) * float(engine() / 2147483647.0); }

private:
  std::minstd_rand0 engine{1};
};

// Measures the mean step of seconds 2 to 12 (march) and 30 to 60 (siege), and prints them at the end.
struct CrowdReport {
  static constexpr int kSteps = 3600;
  int enemies, kills = 0, touches = 0;

  explicit CrowdReport(int enemies) : enemies(enemies) {}

  // Call it at the start of each step, and once more after the last.
  void Step(int number) {
    if (number == 120 || number == 1800) since = Now();
    if (number == 720) march = (Now() - since) / 600;
    if (number != kSteps) return;
    const double siege = (Now() - since) / 1800;
    std::printf("crowd n=%d march_us=%.2f siege_us=%.2f kills=%d touches=%d\n", enemies, march, siege, kills, touches);
  }

private:
  static double Now() {  // of the processor's time: the machine may be busy
    timespec used{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &used);
    return double(used.tv_sec) * 1e6 + double(used.tv_nsec) * 1e-3;
  }
  double march = 0, since = 0;
};
