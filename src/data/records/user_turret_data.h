// The player's turrets and their fragments.
#pragma once
#include "data/records/unit_collection.h"

class UserTurretData : public UnitCollection<UserTurret> {
public:
  void ReceiveTurret(TurretID id, Quality quality, int level) { Receive(id, quality, level); }
  void ViewAdsGetTurret(TurretID id) { CountViewAd(id); }
  const UserTurret* GetHighestLevelTurret() const;  // none when the player has no turret

  bool isDataNull = false;  // stored for older versions
  FIELDS(AS(acquired, "acquiredTurrets"), fragments, countViewAds, isDataNull)

  void InitData() override;
  void ValidateData() override;
};
