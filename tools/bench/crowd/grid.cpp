// The crowd in plain arrays and a grid that can do nothing else: the floor that no general engine reaches.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <vector>

#include "crowd.h"

namespace {
// Plays the same crowd battle with one array for each property, where an index stands for one
// enemy in all of them. Each step walks the enemies, stops those at the castle, fires on every
// sixth step and, if bullets are in the air, sorts the enemies into cells before the bullets fly.
// The number of enemies stays fixed, since a dead one starts anew at its own index.
constexpr int kColumns = 8, kRows = 13;  // cells of 1 x 1

int Column(float x) { return std::clamp(int(x), 0, kColumns - 1); }
// Enemies still above the top edge have a negative y and are counted in row 0, as the clamp keeps
// each index within the grid.
int Row(float y) { return std::clamp(int(y), 0, kRows - 1); }

struct Bullet {
  float x, y, speedX, speedY;
};

class Battle {
public:
  explicit Battle(int count)
      : report(count),
        x(count),
        y(count),
        speed(count, kWalk),
        hp(count, kMaxHp),
        untilHeal(count, kHealEvery),
        order(count),
        cell(count) {
    for (int i = 0; i < count; ++i) {
      x[i] = random(kHalfWidth, kWidth - kHalfWidth);
      y[i] = random(-kColumn, 0);
    }
  }

  void Play() {
    for (int number = 0; number < CrowdReport::kSteps; ++number) {
      report.Step(number);
      Walk();
      StopAtCastle();
      if (number % kFireEvery == 0) {
        for (float from : kShooterX) Fire(from);
      }
      if (bullets.empty()) continue;
      SortIntoCells();
      std::erase_if(bullets, [this](Bullet& bullet) { return Fly(bullet); });
    }
    report.Step(CrowdReport::kSteps);
  }

private:
  void Walk() {
    for (int i = 0; i < report.enemies; ++i) {
      y[i] += speed[i] * kStep;
      untilHeal[i] -= kStep;
      const bool heals = untilHeal[i] <= 0;
      untilHeal[i] += heals ? kHealEvery : 0;
      hp[i] = std::min(kMaxHp, hp[i] + (heals ? 1.f : 0.f));
    }
  }

  void StopAtCastle() {
    int arrived = 0;
    for (int i = 0; i < report.enemies; ++i) {
      // The test for speed counts each arrival once: a standing enemy has speed 0 and is passed
      // over until its death gives it kWalk again.
      const bool touches = speed[i] > 0 && y[i] + kFeetRadius >= kCastleTop;
      arrived += touches;
      speed[i] = touches ? 0 : speed[i];
    }
    report.touches += arrived;
  }

  void Fire(float from) {
    int nearest = 0;
    float least = 1e9f;
    for (int i = 0; i < report.enemies; ++i) {
      const float dx = x[i] - from, dy = y[i] - kCastleTop, distance = dx * dx + dy * dy;
      if (distance < least) least = distance, nearest = i;
    }
    // Enemies stop with their centre near y = 11.3, half a unit above the shooters, so the
    // distance does not come down to zero.
    const float scale = kBulletSpeed / std::sqrt(least);
    bullets.push_back({from, kCastleTop, (x[nearest] - from) * scale, (y[nearest] - kCastleTop) * scale});
  }

  // A counting sort. Counts of 2, 0, 1 and the spare last 0 become the running sums 2, 2, 3, 3,
  // the end of each cell. Placing the enemies counts each end down to its beginning: 0, 2, 2, 3.
  // The spare entry keeps the total, so the last cell has an end too.
  void SortIntoCells() {
    first.fill(0);
    for (int i = 0; i < report.enemies; ++i) ++first[cell[i] = Row(y[i]) * kColumns + Column(x[i])];
    int sum = 0;
    for (int& place : first) place = sum += place;
    for (int i = 0; i < report.enemies; ++i) order[--first[cell[i]]] = i;
  }

  bool Fly(Bullet& bullet) {  // tells whether its way ends here
    bullet.x += bullet.speedX * kStep;
    bullet.y += bullet.speedY * kStep;
    const int hit = NearestHitBy(bullet);
    if (hit >= 0 && --hp[hit] <= 0) {  // dead: the same place in the arrays enters again at the top
      ++report.kills;
      // Until the next sort this index stays listed in its old cell. NearestHitBy measures with
      // the new x and y, so later bullets of this step no longer find the enemy where it died.
      x[hit] = random(kHalfWidth, kWidth - kHalfWidth), y[hit] = 0;
      speed[hit] = kWalk, hp[hit] = kMaxHp, untilHeal[hit] = kHealEvery;
    }
    return hit >= 0 || bullet.x < 0 || bullet.x > kWidth || bullet.y < 0 || bullet.y > kHeight;
  }

  int NearestHitBy(const Bullet& bullet) const {
    constexpr float kReachX = kHalfWidth + kBulletRadius, kReachY = kHalfHeight + kBulletRadius;
    int hit = -1;
    float least = 1e9f;
    for (int row = Row(bullet.y - kReachY); row <= Row(bullet.y + kReachY); ++row) {
      // Cells of one row lie side by side in `order`, so a single range covers all columns within
      // reach.
      const int end = first[row * kColumns + Column(bullet.x + kReachX) + 1];
      for (int place = first[row * kColumns + Column(bullet.x - kReachX)]; place < end; ++place) {
        const int i = order[place];
        const float dx = std::abs(x[i] - bullet.x), dy = std::abs(y[i] - bullet.y), distance = dx * dx + dy * dy;
        // How far the bullet's centre lies outside the box. With dx = 0.45 and dy = 0.65 both are
        // 0.05, and 0.005 is less than 0.01: the corner is touched.
        const float outX = std::max(dx - kHalfWidth, 0.f), outY = std::max(dy - kHalfHeight, 0.f);
        const bool touches = outX * outX + outY * outY < kBulletRadius * kBulletRadius;
        if (touches && distance < least) least = distance, hit = i;
      }
    }
    return hit;
  }

  CrowdRandom random;
  CrowdReport report;
  std::vector<float> x, y, speed, hp, untilHeal;
  std::vector<Bullet> bullets;
  std::array<int, kColumns * kRows + 1> first{};  // where each cell begins in `order`
  std::vector<int> order, cell;
};
}  // namespace

int main(int count, char** arguments) { Battle(count > 1 ? std::atoi(arguments[1]) : 300).Play(); }
