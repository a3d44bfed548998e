#include "data/modes/mode_name.h"

#include "core/localize_manager.h"

std::string GetModeName(GameMode mode) {
  switch (mode) {
    case GameMode::BOSS: return Localize("Boss Hunting");
    case GameMode::FARM_GOLD: return Localize("Gold Farming");
    case GameMode::TRIAL: return Localize("Trial [of a hero, before the player has him]");
    case GameMode::WORLD_BOSS: return Localize("World Boss");
    default: return "";
  }
}
