#include "views/cells/element_dungeon_bot.h"

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/units/static_unit_data.h"

COMPONENT(ElementDungeonBot)

void ElementDungeonBot::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    const HeroData* data = GameData::staticData.units->GetHeroData(hero);
    if (data) UIManager::Instance()->ShowTooltips(Localize(data->heroName), TextAlign::CENTER);
  });
}

void ElementDungeonBot::Load(const DungeonBotData& data) {
  hero = data.id;
  const bool isAlive = data.hpRemaining > 0;
  hpProgress->value = data.hpRemaining;
  object.Get<Group>().alpha = isAlive ? 1 : 0.6f;
  objDead->SetShown(!isAlive);
  cellHero->Load(data.id, data.quality, data.level, false);
  txBotLevel->text = Format("{0}", data.level);
}
