#include "data/static_game_data.h"

#include "data/items/item_data.h"

// Every table stands here, so that a fault in any of them shows when the game starts and in the check.
void StaticGameData::Load() {
  const StaticGameData all;
  *all.items;
}
