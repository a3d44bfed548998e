// One enemy of the dungeon or the maze, with what earlier fights have left of him: content/cells/dungeon_bot.json.
#pragma once
#include "data/modes/dungeon_bot_data.h"
#include "engine/ui/bar.h"
#include "views/cells/cell_unit.h"

class ElementDungeonBot : public Component {
public:
  void Load(const DungeonBotData& data);
  FIELDS(cellHero, hpProgress, objDead)

private:
  Ref<CellHero> cellHero;
  Ref<Bar> hpProgress;
  Ref<Object> objDead;
};
