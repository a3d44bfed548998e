/*
 * Greets a hero with picture and name, and keeps the text about him from Load() for a tap, which
 * shows it unless the popup uses that tap to go on.
 */
#include "views/cells/new_hero.h"

#include "core/ui/ui_manager.h"
#include "views/cells/cell_look.h"
#include "views/cells/reward_details.h"

COMPONENT(NewHero)

void NewHero::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    if (!PopupReward::GoesOn(object)) UIManager::Instance()->ShowTooltips(about);
  });
}

void NewHero::Load(const RewardData& hero) {
  look->puppet = LookOf(hero).puppet;
  txName->text = hero.GetName();
  about = TextAboutReceived(hero);
}
