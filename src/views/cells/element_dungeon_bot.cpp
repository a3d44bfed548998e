/*
 * Shows an enemy with the health he has left; at 0 or less the whole group fades to 0.6 and the
 * mark of the dead appears.
 */
#include "views/cells/element_dungeon_bot.h"

#include "views/tells_of_fighter.h"

COMPONENT(ElementDungeonBot)

void ElementDungeonBot::Load(const DungeonBotData& data) {
  object.Get<TellsOfFighter>().hero = data.id;
  const bool isAlive = data.hpRemaining > 0;
  hpProgress->value = data.hpRemaining;
  object.Get<Group>().alpha = isAlive ? 1 : 0.6f;
  objDead->SetShown(!isAlive);
  cellHero->Load(data.id, data.quality, data.level, true);
}
