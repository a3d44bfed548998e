// Offers whose buyer chooses a part of the contents: content/tables/selective_packages.json. What he has chosen is kept
// from before he pays, so that he gets it even when the game ends meanwhile.
#pragma once
#include "core/ids/offers.h"
#include "data/reward.h"
#include "data/static_table.h"

struct SelectivePackageData {
  std::vector<RewardData> GetConstantRewards() const;  // with the VIP points
  std::vector<RewardData> GetOptionalRewards() const;
  int GetRemaining() const;  // how often it can still be bought

  void Choose(const std::vector<RewardData>& options) const;
  std::vector<RewardData> GetChosen() const;  // the first options when nothing was chosen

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
