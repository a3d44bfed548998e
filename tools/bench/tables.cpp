/*
 * Measures how long StaticGameData::Load takes, against a limit of 150 ms.
 */
#include "bench.h"
#include "data/static_game_data.h"

namespace {
const Measurement kTables("tables", [](const Words&) {
  Print("read all tables of the game", Milliseconds(StaticGameData::Load), "ms", {.atMost = 150});
});
}  // namespace
