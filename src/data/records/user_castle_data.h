// How far the player has built his castle. Its upgrade screen asks for the conditions and the price.
#pragma once
#include "core/protected_number.h"
#include "data/records/base_user_data.h"
#include "data/units/battle_data.h"

class UserCastleData : public BaseUserData {
public:
  BattleCastleData GetBattleCastleData() const { return {level, mpLevel, regenMpLevel}; }
  int GetAvailableHeroSlots() const;
  bool IsUnlockAllHeroSlots() const;

  void LevelUp() { Raise(level); }
  void UpgradeMaxMp() { Raise(mpLevel); }
  void UpgradeRegenMp() { Raise(regenMpLevel); }

  ProtectedInt level = 1, mpLevel = 1, regenMpLevel = 1;
  FIELDS(level, mpLevel, regenMpLevel)

  void InitData() override;
  void ValidateData() override;

private:
  void Raise(ProtectedInt& which);
};
