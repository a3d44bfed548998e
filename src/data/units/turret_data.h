// What is fixed for one of the castle's turrets: content/tables/turrets/. An owned turret is a UserTurret.
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "data/units/unit_data.h"

struct AttributeData;
struct FactionData;

struct TurretData : BaseUnitData {
  Stats CalculateBaseStats(Quality quality, int level) const;  // turrets fight only in real time

  const AttributeData& GetAttributeData() const;
  const FactionData& GetFactionData() const;
  std::string Avatar() const;  // the puppet

  TurretID id{};
  std::string turretName;
  Tier tier = Tier::R;
  AttributeType attributeType = AttributeType::NONE;
  FactionType factionType = FactionType::NONE;
  bool isLocked = false;
  int priceGems = 0;  // ways to get the turret from its info screen; 0: not this way
  int countViewAdsToGet = 0;
  float priceDollars = 0;  // shown until the store tells its own price
  std::string productId;

  FIELDS(id, turretName, tier, attributeType, factionType, isLocked, baseStats, skills, priceGems, countViewAdsToGet,
         priceDollars, productId)
};
