#include <gtest/gtest.h>

#include "data/game_data.h"
#include "data/items/item_data.h"

TEST(GameTables, AllOfTheGamesTablesCanBeRead) { EXPECT_NO_THROW(StaticGameData::Load()); }
