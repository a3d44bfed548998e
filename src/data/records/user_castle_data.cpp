#include "data/records/user_castle_data.h"

#include "core/game_config.h"
#include "core/static_value.h"
#include "data/units/static_unit_data.h"

void UserCastleData::InitData() {
  const GameConfig& config = *GameConfig::Instance();
  level = std::max(config.castleLevel, 1);
  mpLevel = config.castleMp;
  regenMpLevel = config.castleRegenMp;
}

void UserCastleData::ValidateData() {
  Limit(level, 1, StaticValue::MAX_LEVEL_UPGRADE_CASTLE);
  Limit(mpLevel, 1, CastleData::MAX_MP_LEVEL);
  Limit(regenMpLevel, 1, CastleData::MAX_REGEN_MP_LEVEL);
}

int UserCastleData::GetAvailableHeroSlots() const {
  return GameData::staticData.units->castle.GetHeroSlotAvailable(level);
}
bool UserCastleData::IsUnlockAllHeroSlots() const {
  return GetAvailableHeroSlots() >= int(GameData::staticData.units->castle.levelUnlockSlot.size());
}

void UserCastleData::Raise(ProtectedInt& which) {
  ++which;
  isDataChanged = true;
}
