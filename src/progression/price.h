// What the next step of growth costs, in whatever things: the same list is shown, asked and paid.
//   const Price price{{ItemType::GOLD, 500}, RewardData(RewardHeroFragmentDetail{HeroID::DALTON}, 5)};
//   if (price.WhatLacks().empty()) price.Pay("evolve_hero");
#pragma once
#include "data/reward.h"

class Price {
public:
  Price() = default;
  Price(std::initializer_list<RewardData> costs) : Price(std::vector(costs)) {}
  Price(const std::vector<RewardData>& costs);  // what costs nothing is left out

  std::string WhatLacks() const;             // "Not enough gold", in the player's language; empty: it can be paid
  void Pay(const std::string& place) const;  // callers ask first
  const std::vector<RewardData>& Costs() const { return costs; }

private:
  std::vector<RewardData> costs;
};
