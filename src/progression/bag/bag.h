// What the player has in stock and what he can do with it, for the bag's pages.
#pragma once
#include "progression/upgrade_button.h"

std::vector<RewardData> ItemsInBag();      // what waits to be used comes first
std::vector<RewardData> GearsInBag();      // those that nobody wears, the strongest first
std::vector<RewardData> GemstonesInBag();  // those that are set into nobody, the best first

struct BagAction {
  std::string label;  // in the player's language
  std::string place;  // for statistics
  std::function<Requirement()> requirement;
  std::function<void(int count)> act;
  int most = 1;                      // so many at once
  std::optional<RewardData> result;  // what it makes of others
};
std::vector<BagAction> ActionsFor(const RewardData& thing);

bool IsWaitingForUse(const RewardData& thing);  // it has a red dot
