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
  const auto limit = [this](ProtectedInt& which, int highest) {
    hasDroppedData |= which > highest;
    which = std::min<int>(which, highest);
  };
  limit(level, StaticValue::MAX_LEVEL_UPGRADE_CASTLE);
  limit(mpLevel, CastleData::MAX_MP_LEVEL);
  limit(regenMpLevel, CastleData::MAX_REGEN_MP_LEVEL);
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
