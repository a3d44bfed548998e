/*
 * Throws the tiles into a random heap whenever the component is enabled, then spirals each to its
 * place when Play is called. Play starts from wherever the tiles lie at that moment.
 */
#include "events/treasure_hunt/treasure_shuffle.h"

#include <numbers>

COMPONENT(TreasureShuffle)

void TreasureShuffle::OnEnable() {
  constexpr float kHeap = 190, kTilt = 50;
  for (const Ref<Object>& tile : tiles) {
    tile->position = looks.InCircle() * kHeap;
    tile->angle = looks.Range(-kTilt, kTilt);
  }
}

void TreasureShuffle::Play(const std::vector<Vec2>& places, Action landed) {
  constexpr float kSeconds = 1.2f, kFullTurn = 2 * std::numbers::pi_v<float>;
  for (std::size_t i = 0; i < tiles.size(); ++i) {
    Object& tile = *tiles[i];
    const float turns = i % 2 == 0 ? 1 : -1;  // half of them go the other way round
    const auto whirl = [&tile, turns, from = tile.position, tilt = tile.angle, to = places.at(i)](float part) {
      // The squared part holds the tile near the heap at first. The full turn is about the origin
      // and ends at sine 0, cosine 1, so the tile lands on its place.
      const Vec2 straight = from + (to - from) * (part * part);
      const float sine = std::sin(part * turns * kFullTurn), cosine = std::cos(part * turns * kFullTurn);
      tile.position = {straight.x * cosine - straight.y * sine, straight.x * sine + straight.y * cosine};
      tile.angle = tilt * (1 - part) + turns * 360 * part;
    };
    Animate(tile, kSeconds, whirl, {.ease = Ease::IN_OUT_QUAD});
  }
  After(kSeconds, std::move(landed));
}
