// Chance with a seed: the same seed gives the same row of numbers on every machine.
#pragma once
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/base/vec2.h"

class Random {
public:
  explicit Random(std::uint64_t seed) : state(seed) {}
  void Seed(std::uint64_t seed) { state = seed; }
  std::uint64_t State() const { return state; }

  float Unit();                                                         // 0 to 1, both ends included
  int Index(int count);                                                 // 0 to count - 1
  int Whole(int low, int high) { return low + Index(high - low + 1); }  // both ends included
  float Range(float low, float high) { return low + (high - low) * Unit(); }
  bool Roll(float chance) { return chance > 0 && Unit() <= chance; }  // a chance of 0 draws no number
  Vec2 InCircle();                                                    // a point of the unit circle
  template <class T>
  void Shuffle(std::vector<T>& list) {
    for (int i = int(list.size()); i > 1; --i) std::swap(list[std::size_t(i - 1)], list[std::size_t(Index(i))]);
  }

private:
  std::uint64_t Next();
  std::uint64_t state;
};

inline Random chance{1};  // what decides the game
inline Random looks{2};   // what only shows or sounds: a muted game must fight the same battle
