// The squares of a board that is still to be dealt: they lie in a heap, whirl about, and land in their places.
#pragma once
#include "engine/engine.h"

class TreasureShuffle : public Component {
public:
  void Play(const std::vector<Vec2>& places, Action landed);  // a place for each tile

  FIELDS(AS(tiles, "tile"))
  void OnEnable() override;

private:
  std::vector<Ref<Object>> tiles;
};
