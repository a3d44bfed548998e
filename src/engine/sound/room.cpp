#include "engine/sound/room.h"

#include <array>
#include <cmath>

#include "engine/sound/samples.h"

namespace {
constexpr int kWalls = 8;
constexpr std::array<int, kWalls> kDistances{1117, 1301, 1487, 1693,
                                             1913, 2141, 2399, 2671};  // samples; no common part
constexpr float kSoftness = 0.35f;                                     // walls swallow high tones first

struct Wall {
  std::vector<float> way;
  std::size_t place = 0;
  float loss = 0;
  float soft = 0;
};
}  // namespace

// Every wall throws its sound to all others, so that after a few rounds no single echo can be heard.
void AddRoom(const std::vector<float>& played, float seconds, std::vector<float>& left, std::vector<float>& right) {
  std::array<Wall, kWalls> walls;
  for (int i = 0; i < kWalls; ++i) {
    walls[i].way.resize(std::size_t(kDistances[i]));
    walls[i].loss = std::pow(0.001f, float(kDistances[i]) / (seconds * kSampleRate));
  }
  for (std::size_t i = 0; i < played.size(); ++i) {
    std::array<float, kWalls> arrived;
    float sum = 0;
    for (int w = 0; w < kWalls; ++w) {
      Wall& wall = walls[w];
      wall.soft += (1 - kSoftness) * (wall.way[wall.place] - wall.soft);
      arrived[w] = wall.soft * wall.loss;
      sum += arrived[w];
    }
    for (int w = 0; w < kWalls; ++w) {
      Wall& wall = walls[w];
      wall.way[wall.place] = played[i] + arrived[w] - sum * (2.f / kWalls);
      if (++wall.place == wall.way.size()) wall.place = 0;
    }
    left[i] += 0.4f * (arrived[0] - arrived[2] + arrived[4] - arrived[6]);
    right[i] += 0.4f * (arrived[1] - arrived[3] + arrived[5] - arrived[7]);
  }
}
