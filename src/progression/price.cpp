#include "progression/price.h"

#include "core/ids/items.h"
#include "data/records/item_utils.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"

Price::Price(const std::vector<RewardData>& all) {
  for (const RewardData& cost : all)
    if (cost.quantity > 0) costs.push_back(cost);
}

std::string Price::WhatLacks() const {
  for (const RewardData& cost : costs)
    if (ItemUtils::GetQuantityHave(cost) < cost.quantity) return cost.TellLack();
  return "";
}

void Price::Pay(const std::string& place) const {
  UserData& user = User();
  for (const RewardData& cost : costs) switch (cost.type) {
      case ItemType::HERO_FRAGMENTS:
        user.heroes.ConsumeFragments(cost.heroFragmentDetail.value().id, cost.quantity);
        break;
      case ItemType::TURRET_FRAGMENTS:
        user.turrets.ConsumeFragments(cost.turretFragmentDetail.value().id, cost.quantity);
        break;
      case ItemType::GEMSTONE: user.items.ConsumeGemstone(cost.gemstoneDetail.value().id, cost.quantity); break;
      case ItemType::GEARS: user.gears.ConsumeGear(cost.gearDetail.value().id, cost.quantity); break;
      case ItemType::ARTIFACT: user.artifacts.ReceiveFragment(cost.artifactDetail.value().id, -cost.quantity); break;
      default: ItemUtils::Consume(cost.type, cost.quantity, place);
    }
}
