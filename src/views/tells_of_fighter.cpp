#include "views/tells_of_fighter.h"

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/units/hero_data.h"
#include "data/units/static_unit_data.h"
#include "engine/ui/button.h"

COMPONENT(TellsOfFighter)

void TellsOfFighter::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    const HeroData* data = GameData::staticData.units->GetHeroData(hero);
    if (!data) return;
    UIManager::Instance()->ShowTooltips(
        Format("{0}\n<color=gold>{1}</color>\n{2}", Localize(data->heroName), Localize("Ultimate"),
               data->turnBasedSkills.front().At(1).GetDescription()),
        TextAlign::CENTER);
  });
}
