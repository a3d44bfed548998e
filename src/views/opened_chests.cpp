#include "views/opened_chests.h"

#include "core/ui/ui_manager.h"
#include "data/rules/chest_utils.h"
#include "views/cells/cell_reward.h"

void ShowOpenedChests(const OpenedChests& opened) {
  const bool isHero = IsHeroChest(opened.chest);
  const bool hasScreen = isHero || (IsGemstoneChest(opened.chest) && opened.times > 1);
  if (!hasScreen || !UIManager::Instance()) return ShowRewards(Shorten(opened.rewards));
  OpenUI<OpenedChestsScreen>(isHero ? UIKey::SUMMON_CARD : UIKey::OPEN_GEMSTONE,
                             [opened](OpenedChestsScreen& screen) { screen.Open(opened); });
}
