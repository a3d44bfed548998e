/*
 * Sets the castle's levels for a new player from GameConfig, cuts levels above their maximum, and
 * derives the open hero slots from the castle's level.
 */
#include "data/user_castle_data.h"

#include "core/game_config.h"
#include "core/static_value.h"
#include "data/units/static_unit_data.h"

namespace {
constexpr int kMaxMpLevel = 90, kMaxRegenMpLevel = 20;
}

void UserCastleData::InitData() {
  const GameConfig& config = *GameConfig::Instance();
  // The castle starts at level 1 even if the config says 0; the MP levels are taken as they are.
  level = std::max(config.castleLevel, 1);
  mpLevel = config.castleMp;
  regenMpLevel = config.castleRegenMp;
}

void UserCastleData::ValidateData() {
  level = std::min<int>(level, StaticValue::MAX_LEVEL_UPGRADE_CASTLE);
  mpLevel = std::min<int>(mpLevel, kMaxMpLevel);
  regenMpLevel = std::min<int>(regenMpLevel, kMaxRegenMpLevel);
}

int UserCastleData::GetAvailableHeroSlots() const {
  return GameData::staticData.units->castle.GetHeroSlotAvailable(level);
}
bool UserCastleData::IsUnlockAllHeroSlots() const {
  return GetAvailableHeroSlots() >= int(GameData::staticData.units->castle.levelUnlockSlot.size());
}

// Works on whichever level is passed and sets the flag along with it, so callers need not.
void UserCastleData::Raise(ProtectedInt& which) {
  ++which;
  isDataChanged = true;
}
