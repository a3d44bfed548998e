// Offers whose buyer chooses a part of the contents: content/tables/selective_packages.json.
#pragma once
#include "core/ids/offers.h"
#include "data/reward.h"
#include "data/static_table.h"

struct SelectivePackageData {
  std::vector<RewardData> GetConstantRewards() const;  // with the VIP points
  std::vector<RewardData> GetOptionalRewards() const;
  int GetRemaining() const;  // how often it can still be bought

  OfferPackageID packageId = OfferPackageID::SELECTIVE_HEROES;
  std::string displayName;  // English
  std::string product;
  int limit = 1;
  float priceUSD = 0;
  int countSelectRewards = 2;
  std::vector<RewardData> constantRewards;
  std::vector<RewardData> optionalRewards;  // heroes and gemstones add those that the game has
  FIELDS(packageId, displayName, product, limit, priceUSD, countSelectRewards, constantRewards, optionalRewards)
};

struct StaticSelectivePackageData : StaticTable<SelectivePackageData, &SelectivePackageData::packageId> {
  StaticSelectivePackageData() : StaticTable("tables/selective_packages") {}
};
