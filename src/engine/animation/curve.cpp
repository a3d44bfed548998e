/*
 * Reads a curve from JSON keys and finds its value at a time. Reading checks the order of the keys
 * and works out the speeds that the file leaves open, so a lookup only has to find the pair of
 * keys around the time and bend between them. Both lookups need at least one key.
 */
#include "engine/animation/curve.h"

#include <algorithm>

std::size_t Curve::IndexAt(float time) const {
  // A time before the first key gives 0 too. Of two keys at one time the later counts, so a bounce
  // leaves with the second one's speed.
  std::size_t index = 0;
  while (index + 1 < keys.size() && keys[index + 1].time <= time) ++index;
  return index;
}

float Curve::StepAt(float time) const { return keys[IndexAt(time)].value; }

float Curve::At(float time) const {
  const std::size_t index = IndexAt(time);
  const Key& from = keys[index];
  // Past this line the next key lies later than this one, so length is above 0.
  if (time <= from.time || index + 1 == keys.size()) return from.value;
  const Key& to = keys[index + 1];
  const float length = to.time - from.time, part = (time - from.time) / length;
  const float square = part * part, cube = square * part, bend = 3 * square - 2 * cube;
  // Speeds are per second but part runs from 0 to 1, hence the factor length.
  return from.value + (to.value - from.value) * bend +
         length * (from.speed * (cube - 2 * square + part) + to.speed * (cube - square));
}

namespace {
// The speed that passes a key without ever swinging beyond it: none where the value turns round.
float SpeedThrough(float before, float after) { return before * after > 0 ? 2 * before * after / (before + after) : 0; }
}  // namespace

void TypeRules<Curve>::Read(const Json& from, Curve& to) {
  std::vector<std::vector<float>> rows;
  TypeRules<decltype(rows)>::Read(from, rows);
  if (rows.empty()) WrongJson("needs at least one [seconds, value]");
  std::vector<Curve::Key> keys;
  for (std::size_t i = 0; i < rows.size(); ++i) {
    JsonStep step(i);
    if (rows[i].size() != 2 && rows[i].size() != 3) WrongJson("needs [seconds, value] or [seconds, value, speed]");
    keys.push_back({rows[i][0], rows[i][1], rows[i].size() == 3 ? rows[i][2] : 0});
    if (i > 0 && keys[i].time < keys[i - 1].time) WrongJson("lies before the key in front of it");
  }
  for (std::size_t i = 1; i + 1 < keys.size(); ++i) {
    const Curve::Key &before = keys[i - 1], &after = keys[i + 1];
    if (rows[i].size() == 3 || before.time == keys[i].time || after.time == keys[i].time) continue;
    // Slopes of 2 and 6 give 2 * 2 * 6 / 8 = 3.
    keys[i].speed = SpeedThrough((keys[i].value - before.value) / (keys[i].time - before.time),
                                 (after.value - keys[i].value) / (after.time - keys[i].time));
  }
  to.keys = std::move(keys);
}

void TypeRules<Curve>::Write(Json& to, const Curve& from) {
  std::vector<std::array<float, 3>> rows;
  for (const Curve::Key& key : from.keys) rows.push_back({key.time, key.value, key.speed});
  TypeRules<decltype(rows)>::Write(to, rows);
}
